import type { Page } from '@playwright/test';
import { callCard, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { enterPassword } from '../technician';
import { expect, test } from '../trial';

const title = (page: Page) => page.locator('oxel-process-header oxel-title');
const event = (page: Page, text: string) => page.locator('.event:visible').filter({ hasText: text });

async function choose(page: Page, view: string): Promise<void> {
  // By key: right after the way back beside it, a tap would pass for the second of a double tap.
  await page.getByTestId('schedulerToggleButton').locator('visible=true').locator('button').press('Enter');
  await page.locator('oxel-context-menu').getByText(view, { exact: true }).click();
}

test('the calendar of the call list opens what the list would open', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Coming days');
  await choose(page, 'Week');
  await event(page, '12:00').first().click();
  await expect(page.getByRole('alertdialog')).toContainText('break');
  await page.getByRole('button', { name: 'No' }).click();
  await event(page, '10:30').click();
  await expect(title(page)).toHaveText('C-17');

  await page.locator('#cancelButton').click();
  await expect(event(page, '10:30')).toBeVisible();
  await choose(page, 'Agenda');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
});

test('whoever logs in next begins with the list, on screens of his own', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Coming days');
  await choose(page, 'Week');
  await expect(event(page, '10:30')).toBeVisible();
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  await expect(page.locator('oxel-root-process')).toHaveCount(0);

  await enterPassword(page, 'demo');
  await openSideLine(page, 'Coming days');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
});

test('the scheduler tells of each entry, and of nothing as markup', async ({ page, application, server }) => {
  const Text = '<img src="x" onerror="document.title = 1"> & more';
  server.world.records.change('Interruption', 900, { Text });
  await startWork(page, application, server);
  await openSideLine(page, 'Calendar');
  await expect(title(page)).toHaveText('My calendar | Week');
  await choose(page, 'Three days');
  await expect(title(page)).toHaveText('My calendar | Three days');

  const dialog = page.getByRole('alertdialog');
  await event(page, '14:30').click();
  await expect(dialog).toContainText(Text);
  await expect(dialog.locator('img')).toHaveCount(0);
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(dialog).toHaveCount(0);
  await event(page, '10:30').click();
  await expect(dialog).toContainText('Confirmed - Maintenance and repair');
});
