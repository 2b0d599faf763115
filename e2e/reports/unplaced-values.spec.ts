import { logIn } from '../technician';
import { expect, test } from '../trial';
import { arrivedReports, callReport, input, openReport, save } from './report-steps';
import { serveReportWorkflow } from './report-workflow';

test('the list of a renamed page arrives, and what has no place in a report is told', async ({
  application,
  page,
  server,
}) => {
  serveReportWorkflow(server);
  const rows = ['Report', 'Checks', 'System'].map((Name, at) => ({
    Name,
    Value: '',
    ReportIndex: at,
    ParentIndex: at > 1 ? 1 : 0,
    Type: callReport,
  }));
  server.world.records.change('ReportTemplateData', 1, {
    TemplateXml: `<report type="1"><page title=""><field id="System"/>
      <label id="l" text="Remark" top="30" width="80" height="20"/>
      <field id="Remark" top="30" left="100" width="100" height="20"/>
      <list id="Faults" text="Faults"><cmplx><field id="Fault"/></cmplx></list></page></report>`,
    TemplateDataItems: JSON.stringify(rows),
  });
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await page.getByText('Add', { exact: true }).click();
  await input(page, 'Fault').fill('Leaking');
  await page.locator('#apply_button').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await input(page, 'Remark').fill('Comes back on Monday');
  await save(page).click();
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText(/Call report.*Remark.*will be discarded/s);
  await expect(alert).not.toContainText('Faults');
  await expect
    .poll(() => arrivedReports(server, callReport).at(0))
    .toEqual(['Report=', 'Checks=', 'System=', 'Faults=', '=', 'Fault=Leaking']);
});
