import type { Page } from '@playwright/test';
import { expect, test } from '../running-line/phone';
import { nextOfReport, sign } from '../running-line/working-day';
import { enterPassword, logIn } from '../technician';
import {
  arrivedReports,
  arrivedSignatures,
  callReport,
  customerReport,
  input,
  openReport,
  save,
  strokesOn,
} from './report-steps';
import { serveReportWorkflow } from './report-workflow';

test.beforeEach(({ server }) => {
  serveReportWorkflow(server);
});

const pad = (page: Page) => page.locator('oxel-signature-pad:visible');

test('a signature outlasts the end of the application, before it is saved and before it is sent', async ({
  application,
  phone,
  server,
}) => {
  test.slow();
  let page = await phone.start('online');
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await nextOfReport(page).click();
  await input(page, 'Customer').fill('Katharina Brandt');
  await phone.setOffline(true);
  await sign(pad(page));
  await expect.poll(() => strokesOn(pad(page))).toBe(1);
  await phone.kill();

  page = await phone.start('offline');
  await expect.poll(() => strokesOn(pad(page))).toBe(1);
  await save(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(page.getByTestId('reportDisabled')).toBeVisible();
  await phone.kill();

  page = await phone.start('offline');
  await expect(page.getByTestId('reportDisabled')).toBeVisible();
  await expect(input(page, 'Customer')).toHaveValue('Katharina Brandt');
  await expect.poll(() => strokesOn(pad(page))).toBe(1);
  expect(arrivedReports(server, customerReport)).toEqual([]);
  await phone.setOffline(false);
  await expect.poll(() => arrivedSignatures(server).length).toBe(1);
  expect(arrivedReports(server, customerReport)).toHaveLength(1);
});

test('a report whose answer was lost comes again, and stays one report', async ({
  application,
  phone,
  server,
}) => {
  test.slow();
  const { answers, records } = server.world;
  let page = await phone.start('online');
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await input(page, 'Pressure').fill('2.1');
  answers.set('MobileSendReportData', [{ connection: 'silent' }]);
  await save(page).click();
  await expect.poll(() => arrivedReports(server, callReport).length).toBe(1);
  await phone.kill();

  page = await phone.start('online');
  await expect.poll(() => arrivedReports(server, callReport).length).toBe(2);
  const [first, second] = arrivedReports(server, callReport);
  expect(second).toEqual(first);
  const stored = records.all('ReportData').filter(({ CallNo }) => CallNo === 17);
  expect(stored).toHaveLength(first.length);
  await expect(input(page, 'Pressure')).toHaveValue('2.1');
});

test('a report that the server refuses is open again, also after a logout, and goes to it anew with its signature', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await nextOfReport(page).click();
  await expect.poll(() => arrivedReports(server, callReport).length).toBe(1);
  await input(page, 'Customer').fill('Brandt');
  await sign(pad(page));
  server.world.answers.set('MobileSendReportData', [{ result: 11000, times: 2 }]);
  await save(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('ion-alert')).toContainText(/Customer report.*C-17/s);
  await page.locator('ion-alert').getByRole('button').press('Enter');
  await expect(page.locator('ion-alert')).toHaveCount(0);

  await expect(page.getByTestId('reportDisabled')).toHaveCount(0);
  expect(arrivedSignatures(server)).toEqual([]);
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  await enterPassword(page, 'demo');
  await openReport(page, 'Hallenbad Lindhofen');
  await nextOfReport(page).click();
  await expect(input(page, 'Customer')).toHaveValue('Brandt');
  await expect.poll(() => strokesOn(pad(page))).toBe(1);
  await input(page, 'Customer').fill('Katharina Brandt');
  await save(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => arrivedSignatures(server).length).toBe(1);
  expect(arrivedReports(server, customerReport).at(-1)).toContain('Customer=Katharina Brandt');
  await expect(page.getByTestId('reportDisabled')).toBeVisible();
});

test('the reports of two calls stay apart, and each comes back to its own', async ({
  application,
  page,
  server,
}) => {
  server.world.records.change('Task', 21, { ReportTemplateNo: 1 });
  await logIn(page, application, server);
  for (const [customer, pressure] of [
    ['Hallenbad Lindhofen', '2.1'],
    ['Wasserwerk Lindetal', '3.5'],
  ]) {
    await openReport(page, customer);
    await expect(input(page, 'Pressure')).toHaveValue('');
    await input(page, 'Pressure').fill(pressure);
    await save(page).click();
    await expect(save(page)).toBeVisible();
    await page.locator('#cancelButton:visible').click();
  }
  await openReport(page, 'Hallenbad Lindhofen');
  await expect(input(page, 'Pressure')).toHaveValue('2.1');
});

test('a report that the office has designed anew takes what still fits', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await input(page, 'Pressure').fill('2.1');
  await input(page, 'System').fill('Pump {{Task.Id}}');
  await page.locator('#Guards:visible').click();
  await save(page).click();
  await expect.poll(() => arrivedReports(server, callReport).length).toBe(1);
  await page.locator('#cancelButton:visible').click();

  server.world.records.change('ReportTemplateData', 1, {
    TemplateXml: `<report type="1"><page title="">
      <datetime id="System" type="1"/><check id="Pressure" text="Pressure is right"/>
      <field id="Guards"/><field id="Note" default="{7}"/></page></report>`,
  });
  server.world.records.change('Task', 17, { Name: 'Bad {{Task.Id}}' });
  await page.reload();
  await openReport(page, 'Bad {{Task.Id}}');
  await expect(input(page, 'Note')).toHaveValue('Bad {{Task.Id}}');
  await expect(page.locator('#Pressure:visible')).not.toBeChecked();
});
