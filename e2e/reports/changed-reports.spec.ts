import type { Page } from '@playwright/test';
import { expect, test } from '../trial';
import { nextOfReport, sign } from '../running-line/working-day';
import { logIn } from '../technician';
import { arrivedReports, customerReport, input, openReport, strokesOn } from './report-steps';
import { serveReportWorkflow } from './report-workflow';

test.beforeEach(({ server }) => {
  server.world.reset();
  serveReportWorkflow(server);
});

const pad = (page: Page) => page.locator('oxel-signature-pad:visible');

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
