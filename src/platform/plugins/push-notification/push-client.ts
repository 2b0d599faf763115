import { initializeApp } from 'firebase/app';
import { getMessaging, getToken, isSupported, type MessagePayload, onMessage } from 'firebase/messaging';
import type { PushProject } from '../../../core/environment/build-environment.type';

/** The page's end of the web push service. */
export interface PushClient {
  /** Hears of messages that come while the page is in front, and of others when their notification is tapped. */
  onMessage(receive: (payload: PushPayload) => void): void;
  getToken(worker: ServiceWorkerRegistration): Promise<string>;
}

export type PushPayload = Pick<MessagePayload, 'data' | 'notification'>;

/** Null in a browser that the service can't push to. */
export async function connectToPushService({
  vapidKey,
  ...project
}: PushProject): Promise<PushClient | null> {
  if (!(await isSupported())) return null;
  const messaging = getMessaging(initializeApp(project));
  return {
    onMessage: (receive) => {
      onMessage(messaging, receive);
      // The service's own part leaves those that were tapped to the page.
      navigator.serviceWorker.addEventListener('message', ({ data }) => {
        if (data?.messageType === 'notification-clicked') receive(data);
      });
    },
    getToken: (serviceWorkerRegistration) => getToken(messaging, { vapidKey, serviceWorkerRegistration }),
  };
}
