import type { PluginListenerHandle } from '@capacitor/core';

export interface PushNotificationPlugin {
  /** The token follows as the event "registration". */
  register(): Promise<void>;
  checkPermissions(): Promise<PushPermission>;
  requestPermissions(): Promise<PushPermission>;
  getDeliveredNotifications(): Promise<unknown>;
  removeDeliveredNotifications(delivered: unknown): Promise<void>;
  removeAllDeliveredNotifications(): Promise<void>;
  createChannel(channel: unknown): Promise<void>;
  deleteChannel(channel: unknown): Promise<void>;
  listChannels(): Promise<unknown>;
  addListener<Name extends keyof PushEvents>(
    event: Name,
    listener: (event: PushEvents[Name]) => void,
  ): Promise<PluginListenerHandle>;
}

export interface PushEvents {
  /** `value` is the token by which the server reaches this device. */
  readonly registration: { readonly value: string };
  readonly registrationError: unknown;
  readonly pushNotificationReceived: PushNotificationMessage;
  /** The user has acted on a notification. */
  readonly pushNotificationActionPerformed: { readonly notification: PushNotificationMessage };
}

export interface PushNotificationMessage {
  /** What the server sent. */
  readonly data?: PushMessage;
  readonly id?: string;
  readonly title?: string;
  readonly body?: string;
}

export type PushMessage = Readonly<Record<string, unknown>>;

export interface PushPermission {
  readonly receive: 'prompt' | 'granted' | 'denied';
}
