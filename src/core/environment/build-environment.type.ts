/** What a build of the application carries and nothing changes while it runs. */
export interface BuildEnvironment {
  readonly production: boolean;
  /** Shown to the user. */
  readonly version: string;
  /** Sent to the server and written to the log. */
  readonly longVersion: string;
  /** Offered by the login page until another address has been stored. */
  readonly serverUrl: string;
  readonly appNameShort: string;
  readonly appId: string;
  readonly isLivePreviewBuild: boolean;
  /** Folder of the translation catalogues among the assets. */
  readonly assetDir: string;
}
