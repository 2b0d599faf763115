import { serveSmallWorkflow } from './small-workflow';
import { laidOutText, logIn } from './technician';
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
  server.world.reset();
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
