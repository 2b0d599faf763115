import { WebPlugin } from '@capacitor/core';
import { buildEnvironment } from '../../../core/environment/build-environment';
import type { PushProject } from '../../../core/environment/build-environment.type';
import type { PushClient, PushPayload } from './push-client';
import type { PushNotificationPlugin, PushPermission } from './push-notification.plugin';

const permissions = { default: 'prompt', granted: 'granted', denied: 'denied' } as const;

/**
 * Push messages for browsers. While the page is in front they come here; behind it the push worker shows them. Without
 * a push project nothing is loaded, asked or registered.
 */
export class PushNotificationPluginWeb extends WebPlugin implements PushNotificationPlugin {
  private client?: Promise<PushClient | null>;
  private worker?: ServiceWorkerRegistration;

  constructor(
    private readonly project: PushProject = buildEnvironment.pushProject,
    private readonly connect = async (to: PushProject) =>
      (await import('./push-client')).connectToPushService(to),
  ) {
    super();
  }

  async register(): Promise<void> {
    const client = await this.getClient();
    if (!client) return;
    await this.initServiceWorker();
    client.onMessage((payload) => this.receive(payload));
    const { receive } = await this.checkPermissions();
    const answer = receive === 'prompt' ? await this.requestPermissions() : { receive };
    if (answer.receive === 'granted') await this.subscribePushNotifications();
  }

  /** The worker learns of the push project from its own address. */
  async initServiceWorker(): Promise<void> {
    if (!navigator.serviceWorker) return;
    const { vapidKey: _, ...project } = this.project;
    const address = `firebase-messaging-sw.js?${new URLSearchParams(project)}`;
    this.worker = await navigator.serviceWorker.register(address, { type: 'module', scope: '__' });
    await untilActive(this.worker);
  }

  async checkPermissions(): Promise<PushPermission> {
    if (!this.project.apiKey || !('Notification' in window)) return { receive: 'denied' };
    return { receive: permissions[Notification.permission] };
  }

  async requestPermissions(): Promise<PushPermission> {
    const present = await this.checkPermissions();
    if (present.receive !== 'prompt') return present;
    if (!(await this.getClient())) return { receive: 'denied' };
    try {
      return { receive: permissions[await askAtNextTap()] };
    } catch (error) {
      // eslint-disable-next-line no-console
      console.error(error);
      return { receive: 'prompt' };
    }
  }

  /** The service sometimes fails the first time and not the second. */
  async subscribePushNotifications(): Promise<void> {
    try {
      const value = await this.getToken().catch(() => this.getToken());
      if (value) this.notifyListeners('registration', { value });
    } catch (error) {
      // eslint-disable-next-line no-console
      console.error('Failed subscribing for push notifications', error);
    }
  }

  async getDeliveredNotifications(): Promise<void> {}
  async removeDeliveredNotifications(): Promise<void> {}
  async removeAllDeliveredNotifications(): Promise<void> {}
  async createChannel(): Promise<void> {}
  async deleteChannel(): Promise<void> {}
  async listChannels(): Promise<void> {}

  private async getToken(): Promise<string | undefined> {
    const client = await this.getClient();
    return this.worker && client?.getToken(this.worker);
  }

  private async getClient(): Promise<PushClient | null> {
    if (!this.project.apiKey) return null;
    return (this.client ??= this.connect(this.project));
  }

  private receive(payload: PushPayload): void {
    const { data, notification } = payload;
    this.notifyListeners('pushNotificationReceived', {
      data: data ?? payload,
      id: '',
      title: notification?.title ?? '',
      body: notification?.body ?? '',
    });
  }
}

/** iPhones and Firefox ask for notifications only in answer to a tap. */
function askAtNextTap(): Promise<NotificationPermission> {
  return new Promise((resolve, reject) => {
    const ask = () => void Notification.requestPermission().then(resolve, reject);
    window.addEventListener('click', ask, { once: true, capture: true });
  });
}

/** Only then can it be subscribed. */
function untilActive({ active, installing, waiting }: ServiceWorkerRegistration): Promise<void> {
  const worker = active ?? waiting ?? installing;
  return new Promise((resolve) => {
    const check = () => void (/^(activated|redundant)$/.test(worker?.state ?? 'redundant') && resolve());
    worker?.addEventListener('statechange', check);
    check();
  });
}
