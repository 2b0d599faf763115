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
  readonly pushProject: PushProject;
}

/** What the web push service knows the application by; all empty where there is no push project. */
export interface PushProject {
  readonly apiKey: string;
  readonly authDomain: string;
  readonly databaseURL: string;
  readonly projectId: string;
  readonly storageBucket: string;
  readonly messagingSenderId: string;
  readonly appId: string;
  /** The public key by which browsers know who may push. */
  readonly vapidKey: string;
}
