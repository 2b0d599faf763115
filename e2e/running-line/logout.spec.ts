import type { Page } from '@playwright/test';
import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { enterPassword } from '../technician';
import { button, callCard, field, openCall, press, startWork } from './working-day';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

test.beforeEach(async ({ page, application, server }) => {
  server.world.reset();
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

test('a logout that would lose work says so, and the work goes on', async ({ page, context, server }) => {
  await context.setOffline(true);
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
