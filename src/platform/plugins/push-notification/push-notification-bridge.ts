import { Injectable } from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';
import { registerWithFallback } from '../register-with-fallback';
import type { PushEvents, PushNotificationPlugin, PushPermission } from './push-notification.plugin';

const PushNotification = registerWithFallback<PushNotificationPlugin>(
  'PushNotification',
  async () => new (await import('./push-notification-plugin-web')).PushNotificationPluginWeb(),
);

type Listener<Name extends keyof PushEvents> = (event: PushEvents[Name]) => void;

/** Messages that the server pushes to this device. Listeners stay for as long as the application runs. */
@Injectable({ providedIn: 'root' })
export class PushNotificationBridge {
  register(): Promise<void> {
    return PushNotification.register();
  }

  checkPermissions(): Promise<PushPermission> {
    return PushNotification.checkPermissions();
  }

  requestPermissions(): Promise<PushPermission> {
    return PushNotification.requestPermissions();
  }

  getDeliveredNotifications(): Promise<unknown> {
    return PushNotification.getDeliveredNotifications();
  }

  removeDeliveredNotifications(delivered: unknown): Promise<void> {
    return PushNotification.removeDeliveredNotifications(delivered);
  }

  removeAllDeliveredNotifications(): Promise<void> {
    return PushNotification.removeAllDeliveredNotifications();
  }

  createChannel(channel: unknown): Promise<void> {
    return PushNotification.createChannel(channel);
  }

  deleteChannel(channel: unknown): Promise<void> {
    return PushNotification.deleteChannel(channel);
  }

  listChannels(): Promise<unknown> {
    return PushNotification.listChannels();
  }

  addListenerRegistration(callback: Listener<'registration'>): Promise<PluginListenerHandle> {
    return PushNotification.addListener('registration', callback);
  }

  addListenerRegistrationError(callback: Listener<'registrationError'>): Promise<PluginListenerHandle> {
    return PushNotification.addListener('registrationError', callback);
  }

  addListenerNotificationReceived(
    callback: Listener<'pushNotificationReceived'>,
  ): Promise<PluginListenerHandle> {
    return PushNotification.addListener('pushNotificationReceived', callback);
  }

  addListenerNotificationActionPerformed(
    callback: Listener<'pushNotificationActionPerformed'>,
  ): Promise<PluginListenerHandle> {
    return PushNotification.addListener('pushNotificationActionPerformed', callback);
  }
}
