import type { Page } from '@playwright/test';
import { end, service, start } from '../../server/demo/workflow/steps';
import { serveCallWorkflow } from '../call-workflow';
import { expect, test } from '../trial';
import { callCard, nextOfReport, sign } from '../running-line/working-day';
import { logIn } from '../technician';
import {
  arrivedReports,
  arrivedSignatures,
  callReport,
  customerReport,
  input,
  openReport,
  strokesOn,
} from './report-steps';
import { reporting } from './report-workflow';

const done = 6;
const pad = (page: Page) => page.locator('oxel-signature-pad:visible');

test('a report that the customer has signed arrives, although the office has closed the call meanwhile', async ({
  application,
  page,
  server,
}) => {
  const { records, received } = server.world;
  serveCallWorkflow(server, {
    Start_Call: start('Task_Customer'),
    Task_Customer: reporting('Customer report', { reportType: customerReport }, 'Task_Report'),
    Task_Report: reporting('Report', { reportType: callReport }, 'End_Call'),
    End_Call: end(),
  });
  await page.clock.install();
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await sign(pad(page));
  await expect.poll(() => strokesOn(pad(page))).toBe(1);

  records.change('Task', 17, { Status: done });
  const earlier = received.all.length;
  await page.clock.runFor('01:00');
  await expect
    .poll(() => received.all.slice(earlier).some(({ service }) => service === 'MobileData'))
    .toBe(true);
  await expect(page.locator('oxel-request-indicator > *')).toHaveCount(0);
  await expect(page.getByTestId('reportDisabled')).toHaveCount(0);

  await page.reload();
  await expect.poll(() => strokesOn(pad(page))).toBe(1);
  await expect(page.getByTestId('reportDisabled')).toHaveCount(0);
  await nextOfReport(page).click();
  await expect.poll(() => arrivedSignatures(server).length).toBe(1);
  expect(arrivedReports(server, customerReport)).toHaveLength(1);
  // The next one comes when the call is done.
  await expect(page.getByTestId('reportDisabled').locator('visible=true')).toBeVisible();
});

test('what was filled in is sent when the call is done, also where the office has no report of any call', async ({
  application,
  page,
  server,
}) => {
  server.world.records.remove('Report', 1);
  serveCallWorkflow(server, {
    Start_Call: start('Task_Report'),
    Task_Report: reporting('Report', { reportType: callReport, sendOnSave: false }, 'Service_Done'),
    Service_Done: service('set-call-state', { State: done }, 'Service_Send'),
    Service_Send: service('send-report-data', { sendCallReport: true }, 'End_Call'),
    End_Call: end(),
  });
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await input(page, 'Pressure').fill('2.1');
  await nextOfReport(page).click();
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await expect.poll(() => arrivedReports(server, callReport).at(0)).toContain('Pressure=2.1');
});
