/** Keeps the screen upright; phones provide it, a browser needs none. */
export abstract class PortraitLock {
  abstract lockDeviceOrientationToPortrait(): void | Promise<void>;
}
