import type { BrowserContext, Page, Worker } from '@playwright/test';
import { button, details, page as layoutPage } from '../server/demo/workflow/layout';
import { cancelOf, end, screen, start, type Step, subProcess } from '../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from './serve-workflow';
import { laidOutText, logIn } from './technician';
import { expect, test } from './trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

const workerFile = 'firebase-messaging-sw';

/** Plays the push service: the browser takes its messages from the development tools just as well. */
async function pushTo(page: Page): Promise<(message: object) => Promise<unknown>> {
  const devTools = await page.context().newCDPSession(page);
  const active = new Promise<string>((resolve) =>
    devTools.on('ServiceWorker.workerVersionUpdated', ({ versions }) => {
      const worker = versions.find(({ scriptURL }) => scriptURL.includes(workerFile));
      if (worker?.status === 'activated') resolve(worker.registrationId);
    }),
  );
  await devTools.send('ServiceWorker.enable');
  const registrationId = await active;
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

interface WorkerScope {
  readonly registration: ServiceWorkerRegistration;
  readonly clients: {
    openWindow(): Promise<unknown>;
    matchAll(options: object): Promise<readonly unknown[]>;
  };
  readonly WindowClient: { readonly prototype: { focus(): Promise<unknown> } };
  readonly NotificationEvent: new (type: string, init: { notification: Notification }) => Event;
  /** How many messages the trial has seen it show. */
  shown: number;
  /** Tells it that the page is there that a tap has opened. */
  showPage(page: unknown): void;
}

function pushWorker(context: BrowserContext): Worker {
  return context.serviceWorkers().find((worker) => worker.url().includes(workerFile))!;
}

/** Once no page is left, each shows a notification. Who asks for them before they are there makes the browser forget them. */
async function showMessages(
  context: BrowserContext,
  push: (message: object) => Promise<unknown>,
  ...messages: object[]
): Promise<void> {
  const countPages = () =>
    pushWorker(context).evaluate(async () => {
      const { clients } = self as unknown as WorkerScope;
      return (await clients.matchAll({ type: 'window', includeUncontrolled: true })).length;
    });
  await expect.poll(countPages).toBe(0);
  await pushWorker(context).evaluate(() => {
    const scope = self as unknown as WorkerScope;
    const show = scope.registration.showNotification.bind(scope.registration);
    scope.shown = 0;
    scope.registration.showNotification = async (...message) => {
      await show(...message);
      scope.shown++;
    };
  });
  for (const message of messages) await push(message);
  const countShown = () => pushWorker(context).evaluate(() => (self as unknown as WorkerScope).shown);
  await expect.poll(countShown).toBe(messages.length);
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

  // The worker itself is asked: a page would take the message in place of the notification.
  const notifications = () =>
    pushWorker(context).evaluate(async () => {
      const { registration } = self as unknown as { registration: ServiceWorkerRegistration };
      return (await registration.getNotifications()).map(({ title, body, icon }) => ({
        title,
        body,
        icon,
      }));
    });
  expect(await notifications()).toEqual([]);
  await page.goto('about:blank');
  await showMessages(context, push, message);
  expect(await notifications()).toEqual([
    { title: 'New call', body: 'Now', icon: `${application}assets/icons/icon_192.png` },
  ]);
});

const onMessage = (next: string): Step => ({
  element: { $type: 'bpmn:StartEvent', eventDefinitions: [{ $type: 'bpmn:MessageEventDefinition' }] },
  next: [{ to: next }],
});

/** Each message opens a screen of its own, whatever the technician does. */
const dayWithNews = workingDay({
  Start_Day: start('Task_Morning'),
  Task_Morning: textScreen('Good morning', 'Begin', 'End_Day'),
  End_Day: end(),
  Start_News: onMessage('Task_News'),
  Task_News: textScreen('News: {{ Output.title }}', 'Understood', 'End_News'),
  End_News: end(),
});

/** As the phone's own half of the application hands messages over. */
function handOver(page: Page, data: object): Promise<void> {
  return page.evaluate(async (data) => {
    const { Capacitor } = window as unknown as {
      Capacitor: {
        Plugins: { PushNotification: { notifyListeners(name: string, event: object): Promise<void> } };
      };
    };
    await Capacitor.Plugins.PushNotification.notifyListeners('pushNotificationReceived', { data });
  }, data);
}

test('messages open their process wherever the technician is, one after the other, also over a restart', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, dayWithNews);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByTestId('sideMenuComponentSettings').click();

  await handOver(page, { title: 'first' });
  await handOver(page, { title: 'second' });
  await handOver(page, { title: 'third' });
  const understood = page.locator('oxel-button').filter({ hasText: 'Understood' });
  await expect(laidOutText(page, 'News: first')).toBeVisible();
  await understood.click();
  await expect(laidOutText(page, 'News: second')).toBeVisible();
  await page.reload();
  await expect(laidOutText(page, 'News: second')).toBeVisible();
  await understood.click();
  await expect(laidOutText(page, 'News: third')).toBeVisible();
  await understood.click();
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

/** Without a screen nobody can tap it, and only a tap may open a page or bring it to the front: the trial opens it. */
function tapNotification(context: BrowserContext, title: string): Promise<void> {
  return pushWorker(context).evaluate(async (title) => {
    const { registration, clients, WindowClient, NotificationEvent } = self as unknown as WorkerScope;
    clients.openWindow = () =>
      new Promise((resolve) => {
        Object.assign(self, { showPage: resolve });
      });
    WindowClient.prototype.focus = async function () {
      return this;
    };
    const notification = (await registration.getNotifications()).find((shown) => shown.title === title)!;
    const tap = new NotificationEvent('notificationclick', { notification });
    self.dispatchEvent(Object.assign(tap, { waitUntil: () => {} }));
  }, title);
}

function showOpenedPage(context: BrowserContext): Promise<void> {
  return pushWorker(context).evaluate(async () => {
    const { clients, showPage } = self as unknown as WorkerScope;
    showPage((await clients.matchAll({ type: 'window', includeUncontrolled: true }))[0]);
  });
}

test('a tapped message opens its process once, in a page that opens with the tap and in an open one', async ({
  context,
  page,
  application,
  server,
}) => {
  await context.grantPermissions(['notifications']);
  // As if this build had a push project.
  await context.route('**/main-*.js', async (route) => {
    const response = await route.fetch();
    const settings = /(apiKey|projectId|messagingSenderId|appId|vapidKey):``/g;
    await route.fulfill({ response, body: (await response.text()).replace(settings, '$1:`1`') });
  });
  await context.route('**/sw.js', (route) => route.abort());
  serveWorkflow(server, dayWithNews);
  await logIn(page, application, server);
  const push = await pushTo(page);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  await page.goto('about:blank');
  const messages = ['first', 'second'].map((title) => ({ notification: { title }, data: { title } }));
  await showMessages(context, push, ...messages);
  await tapNotification(context, 'first');
  await page.goto(application);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  await showOpenedPage(context);
  const understood = page.locator('oxel-button').filter({ hasText: 'Understood' });
  await expect(laidOutText(page, 'News: first')).toBeVisible();
  await understood.click();
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  await tapNotification(context, 'second');
  await expect(laidOutText(page, 'News: second')).toBeVisible();
  await understood.click();
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

const faults = {
  type: 'listInput',
  outputId: 'faults',
  config: {
    label: inEnglish('Faults'),
    items: [{ id: 'fault', type: 'customInput', outputId: 'fault', config: { label: inEnglish('Fault') } }],
  },
};

const dayWithUrgentCalls = workingDay(
  {
    Start_Day: start('Task_Faults'),
    Task_Faults: screen(
      { name: 'Faults', layoutTemplates: layoutPage([details(faults)], [button('next', inEnglish('Next'))]) },
      'End_Day',
    ),
    End_Day: end(),
    Start_Urgent: onMessage('Task_Urgent'),
    Task_Urgent: subProcess('Urgent', 'call-process', 'Sub_Urgent', 'End_Urgent'),
    Cancel_Urgent: cancelOf('Task_Urgent', 'End_Urgent'),
    End_Urgent: end(),
  },
  undefined,
  processOf('Sub_Urgent', 'call-process', {
    Start_Call: start('Task_Drive'),
    Task_Drive: textScreen('The pump is down', 'Drive', 'Task_Repair'),
    Task_Repair: textScreen('Repair it', 'Done', 'End_Call'),
    End_Call: end(),
  }),
);

test('an urgent call has the page to itself, and whoever leaves it finds what he had open before', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, dayWithUrgentCalls);
  await logIn(page, application, server);
  const fault = page.locator('oxel-dynamic-form #fault input');
  await page.getByTestId('add-button').click();
  await fault.fill('Leak at the');

  await handOver(page, {});
  await expect(laidOutText(page, 'The pump is down')).toBeVisible();
  await expect(fault).toBeHidden();
  // With the names that a screen reader finds: nothing keeps the page from it.
  await page.getByRole('button', { name: 'Drive' }).click();
  await expect(laidOutText(page, 'Repair it')).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(laidOutText(page, 'The pump is down')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();

  await expect(fault).toHaveValue('Leak at the');
  await expect(fault).toBeVisible();
});
