import type { Page } from '@playwright/test';
import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { configurationLink, enterPassword, loseNetwork } from '../technician';
import { button, callCard, field, openCall, openStep, press, startWork } from './working-day';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

test.beforeEach(async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
});

async function logOut(page: Page): Promise<void> {
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentLogout').click();
}

test('a logout first sends what still waits', async ({ page, server }) => {
  server.world.answers.set('MobileSetCallState', [{ delay: 1000 }]);
  await press(page, 'Set off', 'Arrived');
  await logOut(page);
  await expect(page.getByTestId('loginButton')).toBeVisible();
  expect(arrivedWork(server)).toEqual(['time stamp 0', 'call 17 has state 4', 'call 17 has state 5']);
});

test('what was half typed at the logout is there when the same technician comes back', async ({ page }) => {
  await press(page, 'Set off', 'Arrived');
  await field(page, 'Comment').fill('Seal repl');
  await logOut(page);
  await enterPassword(page, 'demo');
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  await expect(field(page, 'Comment')).toHaveValue('Seal repl');
});

test('whoever comes back to a call that is somebody else’s by then reads once what is lost with it', async ({
  page,
  server,
}) => {
  await press(page, 'Set off', 'Arrived');
  await field(page, 'Comment').fill('Seal repl');
  await logOut(page);
  await expect(page.getByTestId('loginButton')).toBeVisible();
  server.world.records.change('Task', 17, { TourNr: 10, TourEngineerNr: 6 });
  await page.reload();
  await enterPassword(page, 'demo');
  const message = page.getByRole('alertdialog').filter({ hasText: 'active call removed' });
  await expect(message).toContainText('Seal repl');
  await message.getByRole('button', { name: 'OK' }).click();
  await expect(callCard(page, 'Feuerwache 2')).toBeVisible();
  await expect(message).toHaveCount(0);
});

test('what is half done when the server refuses the device waits for its owner, and shows to nobody else', async ({
  page,
  application,
  server,
}) => {
  const { records, answers } = server.world;
  const tour = records.find('Task', 17)!.TourNr;
  const services = openStep(page, 'Services');
  const filter = services.locator('oxel-service-row').filter({ hasText: 'Change filter' });
  const goToServices = async (resource: string) => {
    await page.goto(`${application}#${configurationLink(server, resource)}`);
    await enterPassword(page, 'demo');
    await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
    await press(page, 'Next');
  };
  await press(page, 'Set off', 'Arrived', 'Next');
  await filter.getByRole('button', { name: '+1' }).click();
  await expect(filter.locator('input')).toHaveValue('3');
  answers.set('MobileData', [{ times: 1000, status: 403 }]);
  await page.reload();
  await page.locator('ion-alert').getByRole('button', { name: 'Logout' }).click();
  await expect(page.getByTestId('loginButton')).toBeVisible();
  answers.set('MobileData', []);

  for (const { Nr, TourEngineerNr } of records.all('Task'))
    if (TourEngineerNr === 6) records.change('Task', Nr, { TourEngineerNr: 99 });
  records.change('Task', 17, { TourNr: 10, TourEngineerNr: 6 });
  await goToServices('S17');
  await expect(filter.locator('input')).toHaveValue('2');
  await logOut(page);
  await expect(page.getByTestId('loginButton')).toBeVisible();
  records.change('Task', 17, { TourNr: tour, TourEngineerNr: 5 });
  await goToServices('R17');
  await expect(filter.locator('input')).toHaveValue('3');
});

test('a logout that would lose work says so, and the work goes on', async ({ page, context, server }) => {
  await loseNetwork(page);
  await press(page, 'Set off');
  await logOut(page);
  await expect(page.getByText('Pending requests exist, that could not have been send yet.')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(button(page, 'Arrived')).toBeVisible();

  await context.setOffline(false);
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0', 'call 17 has state 4']);
  await logOut(page);
  await expect(page.getByTestId('loginButton')).toBeVisible();
});

test('a logout leaves nothing of the customers in the memory of the page', async ({ page }) => {
  const customer = 'Hallenbad Lindhofen';
  expect(await isInMemory(page, customer)).toBe(true);
  await logOut(page);
  await expect(page.getByTestId('loginButton')).toBeVisible();
  // What has just been drawn may stay for a moment.
  await expect.poll(() => isInMemory(page, customer)).toBe(false);
});

async function isInMemory(page: Page, text: string): Promise<boolean> {
  const devTools = await page.context().newCDPSession(page);
  const chunks: string[] = [];
  devTools.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => chunks.push(chunk));
  await devTools.send('HeapProfiler.takeHeapSnapshot', { reportProgress: false });
  await devTools.detach();
  return chunks.join('').includes(text);
}
