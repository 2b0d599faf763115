import { initializeApp } from 'firebase/app';
import { getMessaging } from 'firebase/messaging/sw';

declare const self: ServiceWorkerGlobalScope;

/** Of the notification; the standard types lack it. */
type WithPicture = NotificationOptions & { readonly image?: string };

/*
 * Shows push messages while no page of the application is in front. The push service's own part does it by itself, so
 * a handler here would show each message twice: only the picture is ours.
 */
const { registration } = self;
const show = registration.showNotification.bind(registration);
registration.showNotification = (title, options?: WithPicture) =>
  show(title, { ...options, icon: options?.image ?? 'assets/icons/icon_192.png' });

// At once: the message that has started this worker waits for nobody.
if ('PushManager' in self && 'Notification' in self) {
  getMessaging(initializeApp(Object.fromEntries(new URLSearchParams(self.location.search))));
}
