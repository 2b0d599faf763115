export interface BackgroundTrackingPlugin {
  /** Gives the id of the tracking, where the platform has one. */
  startBackgroundTracking(
    options: BackgroundTrackingOptions,
    callback?: TrackingCallback,
  ): Promise<string | void>;
  stopBackgroundTracking(options?: { trackingId: string }): Promise<void>;
  checkPermissions(): Promise<TrackingPermission>;
  requestPermissions(options?: { authorizationType: string }): Promise<TrackingPermission | void>;
  openSettings(): Promise<void>;
}

export interface BackgroundTrackingOptions {
  /** Metres. */
  readonly distanceFilter: number;
  readonly intervalInSeconds: number;
  /** Whose positions they are. */
  readonly resourceId: string;
  readonly authorizationType: 'inUse';
  readonly serverURL: string;
  readonly headers: Readonly<Record<string, string>>;
}

export interface TrackedLocation {
  readonly latitude: number;
  readonly longitude: number;
  /** Milliseconds since the epoch. */
  readonly time?: number;
}

export interface TrackingError {
  readonly code?: string;
}

export type TrackingCallback = (location?: TrackedLocation, error?: TrackingError) => void;

export interface TrackingPermission {
  readonly location: string;
}
