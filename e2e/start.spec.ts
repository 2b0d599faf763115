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
