import { button, callCard, press } from './running-line/working-day';
import { serveSmallWorkflow } from './small-workflow';
import { configurationLink, enterPassword, laidOutText, logIn } from './technician';
import { expect, test } from './trial';

test('a browser that keeps no data says why there is no page', async ({ page, application }) => {
  await page.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      get: () => {
        throw new DOMException('The operation is insecure.', 'SecurityError');
      },
    }),
  );
  await page.goto(application);
  await expect(page.getByRole('alert')).toContainText('leave the private window');
});

test('a second window waits until the first is closed, and goes on where that one was', async ({
  page,
  context,
  application,
  server,
}) => {
  serveSmallWorkflow(server);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  const second = await context.newPage();
  await second.goto(application);
  await expect(second.getByRole('alert')).toContainText('already open in another window');
  await page.getByText('Begin').click();
  await expect(laidOutText(page, 'Enjoy your meal')).toBeVisible();
  await page.close();
  await expect(laidOutText(second, 'Enjoy your meal')).toBeVisible();
  await expect(second.getByRole('alert')).toHaveCount(0);
});

test('a page whose databases the phone has ended goes on as a new one, but stays on a full device', async ({
  page,
  application,
  server,
}) => {
  await page.addInitScript(() => {
    const { open } = IDBFactory.prototype;
    let reason = '';
    IDBFactory.prototype.open = function (...words) {
      const request = open.apply(this, words);
      request.addEventListener('success', (event) => {
        if (!reason)
          return addEventListener('storage-end', () => request.result.dispatchEvent(new Event('close')));
        event.stopImmediatePropagation();
        Object.defineProperty(request, 'error', { value: new Error(reason) });
        request.dispatchEvent(new Event('error'));
      });
      return request;
    };
    addEventListener('storage-end', (event) => (reason = (event as CustomEvent<string>).detail));
  });
  const endStorage = (detail: string) =>
    page.evaluate((detail) => dispatchEvent(new CustomEvent('storage-end', { detail })), detail);
  serveSmallWorkflow(server);
  await logIn(page, application, server);
  let pages = 0;
  page.on('load', () => pages++);

  await endStorage('Encountered full disk while opening backing store for indexedDB.open.');
  await page.getByText('Begin').click();
  await expect(laidOutText(page, 'Enjoy your meal')).toBeVisible();
  expect(pages).toBe(0);

  const turnAway = (hidden: boolean) =>
    page.evaluate((hidden) => {
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, hidden);
  await turnAway(true);
  await endStorage('Connection to Indexed Database server lost. Refresh the page to try again');
  await expect(page.locator('body')).toHaveAttribute('inert');
  expect(pages).toBe(0);
  await turnAway(false);
  await expect.poll(() => pages).toBe(1);
  await expect(laidOutText(page, 'Enjoy your meal')).toBeVisible();
});

test('a database that can not be opened is told, not shown as a day without calls', async ({
  page,
  context,
  application,
}) => {
  await context.route(/\/worker-.*\.js$/, (route) => route.abort());
  await page.goto(application);
  await expect(page.getByRole('alertdialog')).toContainText('Data could not be loaded.');
});

test('a login that fails on a full device is told', async ({ page, application, server }) => {
  await page.addInitScript(() => {
    const { setItem } = Storage.prototype;
    Storage.prototype.setItem = function (key, text) {
      if (key === '_capuid') throw new DOMException('exceeded', 'QuotaExceededError');
      setItem.call(this, key, text);
    };
  });
  await logIn(page, application, server);
  await expect(page.locator('ion-toast')).toContainText('Data could not be loaded.');
});

test('a file that does not come without network is told of, and comes once there is some', async ({
  page,
  application,
  server,
}) => {
  const notice = page.getByText('Please check your internet connection');
  await page.goto(`${application}#${configurationLink(server)}`);
  // What it loads behind itself; the rest comes when it is first needed.
  await page.waitForLoadState('networkidle');
  await page.route(`${application}**`, (route) => route.abort());
  await enterPassword(page, 'demo');
  await expect(notice).toBeVisible();
  // The page begins anew.
  await Promise.all([page.waitForEvent('load'), page.unrouteAll()]);
  await enterPassword(page, 'demo');
  await expect(button(page, 'Start work')).toBeVisible();

  await page.waitForLoadState('networkidle');
  await page.route(`${application}**`, (route) => route.abort());
  await press(page, 'Start work');
  await expect(notice).toBeVisible();
  await page.unrouteAll();
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await expect(notice).toBeHidden();
});
