export interface LaunchNavigatorPlugin {
  /** The names of the apps by their keys. */
  availableApps(): Promise<NavigationApps>;
  isAppAvailable(options: { appName: string }): Promise<boolean>;
  /** The key of the app: native halves wrap it in a record. */
  navigate(options: NavigateOptions): Promise<string | { value: string }>;
}

export type NavigationApps = Readonly<Record<string, string>>;

/** Where to; the place is found by its name when there is one. Coordinates are in degrees. */
export interface NavigateOptions {
  readonly app?: string;
  readonly destinationName?: string;
  readonly destinationLat: number;
  readonly destinationLon: number;
  readonly startLat?: number;
  readonly startLon?: number;
  readonly transportMode?: string;
}
