import type { Page } from '@playwright/test';
import { expect, test } from '../trial';
import { nextOfReport, sign } from '../running-line/working-day';
import { logIn } from '../technician';
import { arrivedReports, callReport, customerReport, input, openReport, strokesOn } from './report-steps';
import { serveReportWorkflow } from './report-workflow';

test.beforeEach(({ server }) => {
  serveReportWorkflow(server);
});

const pad = (page: Page) => page.locator('oxel-signature-pad:visible');
const [back, forth] = [0, 1];
const arrow = (page: Page, way: number) => page.locator('oxel-stepper:visible .arrow').nth(way);

test('what a customer has signed is what the office gets, whatever it knows of the call by then', async ({
  application,
  page,
  server,
}) => {
  const { records } = server.world;
  records.change('Task', 17, { Comment: 'Gasket, 120 EUR' });
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await nextOfReport(page).click();
  await expect(input(page, 'Work')).toHaveValue('Gasket, 120 EUR');
  await sign(pad(page));
  await expect.poll(() => strokesOn(pad(page))).toBe(1);

  records.change('Task', 17, { Comment: 'Pump, 980 EUR', Name: 'Hallenbad' });
  await expect(async () => {
    await page.reload();
    await expect(page.getByText('Call C-17, Hallenbad', { exact: true })).toBeVisible({ timeout: 10_000 });
  }).toPass();
  await expect(input(page, 'Work')).toHaveValue('Gasket, 120 EUR');
  await nextOfReport(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => arrivedReports(server, customerReport).at(0)).toContain('Work=Gasket, 120 EUR');
});

test('what is corrected in an earlier report reaches the office with the arrow back', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await input(page, 'Pressure').fill('7.5');
  await nextOfReport(page).click();
  await expect(pad(page)).toBeVisible();
  await arrow(page, back).click();
  await input(page, 'Pressure').fill('9.5');
  await arrow(page, forth).click();
  await expect(pad(page)).toBeVisible();
  await expect.poll(() => arrivedReports(server, callReport).at(-1)).toContain('Pressure=9.5');
});

test('a report says that it is incomplete before it is left, and asks before it is saved for good', async ({
  application,
  page,
  server,
}) => {
  const question = page.getByRole('alertdialog');
  const leaveAnd = async (message: string, answer: string) => {
    // Also in gloves, which tap twice.
    await arrow(page, back).dblclick();
    await expect(question).toContainText(message);
    await expect(pad(page)).toBeInViewport();
    await question.getByRole('button', { name: answer }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  };
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await nextOfReport(page).click();
  await input(page, 'Customer').fill('Katharina Brandt');
  await leaveAnd('Your entries are incomplete', 'Edit');
  await expect(page.getByTestId('reportInvalidNotification')).toBeVisible();
  await leaveAnd('Your entries are incomplete', 'Next');
  await expect(input(page, 'Pressure')).toBeVisible();
  await arrow(page, forth).click();
  await expect(input(page, 'Customer')).toHaveValue('Katharina Brandt');

  await sign(pad(page));
  await leaveAnd('the report can no longer be edited', 'No');
  await expect(input(page, 'Pressure')).toBeVisible();
  await arrow(page, forth).click();
  await expect(page.getByTestId('reportDisabled')).toHaveCount(0);
  await leaveAnd('the report can no longer be edited', 'Yes');
  await expect.poll(() => arrivedReports(server, customerReport).length).toBe(1);
  await arrow(page, forth).click();
  await expect(page.getByTestId('reportDisabled')).toBeVisible();
});
