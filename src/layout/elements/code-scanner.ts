/** Reads a code with the camera. The application provides it; without one no field offers a scan. */
export abstract class CodeScanner {
  /** Nothing when the technician turned back without a code. */
  abstract scan(): Promise<string | undefined>;
}
