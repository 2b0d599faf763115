/** What the push messages of the workflow need of the phone. */
export abstract class PushPlugin {
  abstract addListenerRegistration(callback: (event: { readonly value: string }) => void): unknown;
  abstract addListenerRegistrationError(callback: (error: unknown) => void): unknown;
  abstract addListenerNotificationReceived(callback: (notification: PushNotification) => void): unknown;
  abstract addListenerNotificationActionPerformed(
    callback: (action: { readonly notification: PushNotification }) => void,
  ): unknown;
  abstract checkPermissions(): Promise<PushPermission>;
  abstract requestPermissions(): Promise<PushPermission>;
  abstract register(): Promise<void>;
}

export interface PushNotification {
  /** What the server sent. */
  readonly data?: PushMessage;
}

export type PushMessage = Readonly<Record<string, unknown>>;

export interface PushPermission {
  readonly receive: string;
}
