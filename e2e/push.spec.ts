import type { Page } from '@playwright/test';
import { expect, test } from './trial';

/** Plays the push service: the browser takes its messages from the development tools just as well. */
async function pushTo(page: Page): Promise<(message: object) => Promise<unknown>> {
  const devTools = await page.context().newCDPSession(page);
  const registered = new Promise<string>((resolve) =>
    devTools.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
      const worker = registrations.find(({ scopeURL }) => scopeURL.endsWith('__'));
      if (worker) resolve(worker.registrationId);
    }),
  );
  await devTools.send('ServiceWorker.enable');
  const registrationId = await registered;
  const { origin } = new URL(page.url());
  return (message) =>
    devTools.send('ServiceWorker.deliverPushMessage', {
      origin,
      registrationId,
      data: JSON.stringify(message),
    });
}

/** As the application does it where it has a push project; this one leads nowhere. */
async function registerWorker(page: Page): Promise<void> {
  await page.evaluate(async () => {
    const project = 'apiKey=key&projectId=oxel&messagingSenderId=1&appId=1:1:web:1';
    const { installing } = await navigator.serviceWorker.register(`firebase-messaging-sw.js?${project}`, {
      type: 'module',
      scope: '__',
    });
    await new Promise<void>((resolve) =>
      installing!.addEventListener('statechange', () => installing!.state === 'activated' && resolve()),
    );
  });
}

test('a push message goes to the page in front, and else shows one notification', async ({
  context,
  page,
  application,
}) => {
  await context.grantPermissions(['notifications']);
  await page.goto(application);
  await registerWorker(page);
  const push = await pushTo(page);
  const message = { notification: { title: 'New call', body: 'Now' }, data: { call: '17' }, from: '1' };

  const received: unknown[] = [];
  await page.exposeFunction('receive', (data: unknown) => void received.push(data));
  await page.evaluate(() => {
    const { receive } = window as unknown as { receive: (data: unknown) => void };
    navigator.serviceWorker.addEventListener('message', ({ data }) => receive(data));
    navigator.serviceWorker.startMessages();
  });
  await push(message);
  await expect.poll(() => received).toMatchObject([{ data: { call: '17' } }]);

  const notifications = () =>
    page.evaluate(async () => {
      const worker = await navigator.serviceWorker.getRegistration('__');
      return (await worker!.getNotifications()).map(({ title, body, icon }) => ({ title, body, icon }));
    });
  expect(await notifications()).toEqual([]);
  await page.goto('about:blank');
  await push(message);
  await page.goto(application);
  await expect
    .poll(notifications)
    .toEqual([{ title: 'New call', body: 'Now', icon: `${application}assets/icons/icon_192.png` }]);
});
