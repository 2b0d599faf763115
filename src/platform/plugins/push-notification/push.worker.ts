import { initializeApp } from 'firebase/app';
import { getMessaging } from 'firebase/messaging/sw';

declare const self: ServiceWorkerGlobalScope;

/** As the push service's own part shows a message; the standard types lack the picture. */
interface Shown extends NotificationOptions {
  readonly image?: string;
  readonly data: { readonly FCM_MSG: { readonly notification: { click_action?: string } } };
}

/*
 * Shows push messages while no page of the application is in front. The push service's own part does it by itself, so
 * a handler here would show each message twice: only the picture is ours, and that a tap leads to the application. Without
 * a link it would do nothing.
 */
const { registration } = self;
const show = registration.showNotification.bind(registration);
registration.showNotification = (title, options: Shown) => {
  options.data.FCM_MSG.notification.click_action ??= '.';
  return show(title, { ...options, icon: options.image ?? 'assets/icons/icon_192.png' });
};

// At once: the message that has started this worker waits for nobody.
if ('PushManager' in self && 'Notification' in self) {
  getMessaging(initializeApp(Object.fromEntries(new URLSearchParams(self.location.search))));
}
