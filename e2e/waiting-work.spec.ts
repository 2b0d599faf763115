import type { Page } from '@playwright/test';
import { startServer } from '../server/start-server';
import { serveSmallWorkflow } from './small-workflow';
import { configurationLink, laidOutText, logIn, loseNetwork } from './technician';
import { expect, test } from './trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

async function report(page: Page): Promise<void> {
  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByRole('button', { name: 'Car stock' }).click();
  await page.getByText('Report').click();
}

test('the line at the top edge tells how the work gets to the server, also over a dialog', async ({
  page,
  context,
  application,
  server,
}) => {
  serveSmallWorkflow(server);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  const line = page.locator('oxel-request-indicator');
  const sending = line.locator('oxel-progress-bar');
  const tape = line.locator('.tape');

  server.world.answers.set('ConfirmNotification', [{ delay: 1500 }]);
  await report(page);
  await expect(sending).toBeVisible();
  await expect(sending).toHaveCount(0);

  await loseNetwork(page);
  await report(page);
  await expect(tape).toBeVisible();
  await page.evaluate((link) => (location.hash = link), configurationLink(server, 'S17'));
  await expect(page.locator('ion-alert')).toBeVisible();
  // Taps go through it; for a moment they don't, to see what lies on top.
  const isOnTop = await tape.evaluate((element) => {
    element.style.pointerEvents = 'auto';
    return document.elementFromPoint(5, 2) === element;
  });
  expect(isOnTop).toBe(true);

  await context.setOffline(false);
  await expect(line.locator(':scope > *')).toHaveCount(0);
  const reports = server.world.received.all.filter((request) => request.service === 'ConfirmNotification');
  expect(reports).toHaveLength(2);
});

test('what waits for the server outlives the application and arrives in order, once', async ({
  page,
  context,
  application,
  server,
}) => {
  const { world } = server;
  serveSmallWorkflow(server);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  world.answers.set('ConfirmNotification', [{ connection: 'cut', times: 1000 }]);
  for (let reports = 1; reports <= 3; reports++) {
    await report(page);
    await expect(page.getByTestId('rootProcessMenuButton')).toBeVisible();
  }
  const arrived = () =>
    world.received.all.filter(({ service, answer }) => service === 'ConfirmNotification' && answer);
  await expect
    .poll(() => world.received.all.some(({ service }) => service === 'ConfirmNotification'))
    .toBe(true);
  await expect(page.locator('oxel-side-menu oxel-request-queue-counter oxel-badge')).toHaveText('3');
  expect(arrived()).toEqual([]);
  // Or the old page could still send when the server takes reports again.
  await loseNetwork(page);
  await page.close();

  world.answers.set('ConfirmNotification', []);
  await context.setOffline(false);
  const restarted = await context.newPage();
  await restarted.goto(application);
  await expect.poll(() => arrived().map(({ headers }) => headers['x-request-id'])).toEqual(['1', '2', '3']);
  await expect(restarted.locator('oxel-request-indicator > *')).toHaveCount(0);
  expect(arrived()).toHaveLength(3);
});

test('a link to another server first lets the work of today arrive where it belongs', async ({
  page,
  application,
  server,
}) => {
  serveSmallWorkflow(server);
  const otherServer = await startServer();
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  server.world.answers.set('ConfirmNotification', [{ delay: 1500 }]);
  await report(page);

  await page.evaluate((link) => (location.hash = link), configurationLink(otherServer, 'S17'));
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('S17');
  expect(server.world.received.all.map(({ service }) => service)).toContain('ConfirmNotification');
  expect(otherServer.world.received.all).toEqual([]);
  await otherServer.close();
});
