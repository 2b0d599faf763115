import type { Observable } from 'rxjs';

export interface NativeLogLine {
  readonly message: string;
  readonly timestamp?: Date | number | string;
}

/** The lines that the device's own side logs; provided where there is such a side. */
export abstract class NativeLogSource {
  abstract getLogMessageStream(): Observable<NativeLogLine>;
}
