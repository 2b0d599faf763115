import type { Page } from '@playwright/test';
import { openCall, openStep, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

const bar = (page: Page) => page.getByTestId('oxel-floating-message');
const yes = (page: Page) => page.getByRole('button', { name: 'Yes' });

async function timeService(page: Page, name: string): Promise<void> {
  await press(page, 'Set off', 'Arrived', 'Next');
  const row = openStep(page, 'Services').locator('oxel-service-row').filter({ hasText: name });
  await row.locator('.time').click();
  await page.getByText('Start timer').click();
}

test('a break lies over the service that is being timed, and leaves its clock right', async ({
  page,
  application,
  server,
}) => {
  await page.clock.install();
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await timeService(page, 'Fault finding');
  await expect(bar(page)).toContainText('Duration:');
  await page.clock.fastForward('10:00');
  await expect(bar(page)).toContainText('Duration: 10 min');

  await openSideLine(page, 'Break');
  await page.getByRole('button', { name: 'Traffic jam' }).click();
  await expect(bar(page)).toContainText('Traffic jam since');
  await page.clock.fastForward('05:00');
  await expect(bar(page)).toContainText('since 5 min');
  await bar(page).click();
  await yes(page).click();
  await expect(bar(page)).toContainText('Duration: 15 min');

  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  await expect(page.getByTestId('loginButton')).toBeVisible();
  await expect(bar(page)).toHaveCount(0);
});
