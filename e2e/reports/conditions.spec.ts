import type { Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { nextOfReport } from '../running-line/working-day';
import { logIn } from '../technician';
import { expect, test } from '../trial';
import { input, openReport } from './report-steps';
import { serveReportWorkflow } from './report-workflow';

test.beforeEach(({ server }) => {
  serveReportWorkflow(server);
});

/** A condition of the same name that holds while the field keeps the rule. */
const when = (name: string, target: string, type: number, value = '') =>
  `<validation id="rule of ${name}" target="${target}"><rule type="${type}" value="${value}"/></validation>
   <condition id="${name}"><ref target="rule of ${name}"/></condition>`;
const [filledIn, greater] = [0, 5];

async function openWith(page: Page, application: string, server: StandInServer, items: string) {
  const TemplateXml = `<report type="1"><page title="">${items}</page></report>`;
  server.world.records.change('ReportTemplateData', 1, { TemplateXml });
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
}

test('a report asks and tells only what its conditions say', async ({ application, page, server }) => {
  await openWith(
    page,
    application,
    server,
    `<field id="Pressure"/><combo id="Grade" dataSource="0"><option key="3" val="3"/><option key="7" val="7"/></combo>
     <validation id="n" target="Pressure"><rule type="10"/></validation><condition id="c"><ref target="n"/></condition>
     ${when('high', 'Pressure', greater, '5')}${when('bad', 'Grade', greater, '5')}
     <field id="Reason" visibleIf="high"/><validation id="must" target="Reason"><rule type="0" value=""/></validation>
     <formatlabel id="t1" text="The grade is bad." visibleIf="bad"/>
     <list id="Faults" text="Faults"><cmplx><field id="Fault"/></cmplx></list>
     <check id="Guard" text="Guard"/>
     ${when('faulty', 'Faults', filledIn)}${when('guarded', 'Guard', filledIn)}${when('named', 'Fault', filledIn)}
     <formatlabel id="t2" text="There are defects." visibleIf="faulty"/>
     <formatlabel id="t3" text="The guard is in place." visibleIf="guarded"/>
     <formatlabel id="t4" text="The fault has a name." visibleIf="named"/>`,
  );
  const says = (text: string) => page.getByText(text).filter({ visible: true });
  await input(page, 'Pressure').fill('3');
  await expect(input(page, 'Reason')).toHaveCount(0);
  await input(page, 'Pressure').fill('high');
  await expect(input(page, 'Reason')).toHaveCount(0);
  await input(page, 'Pressure').fill('12');
  await expect(input(page, 'Reason')).toBeVisible();
  await input(page, 'Pressure').fill('4,5');
  await expect(input(page, 'Reason')).toHaveCount(0);

  for (const [grade, count] of [
    ['3', 0],
    ['7', 1],
  ] as const) {
    await page.locator('#Grade').click();
    await page.getByRole('radio', { name: grade }).click();
    await expect(page.locator('ion-popover')).toHaveCount(0);
    await expect(says('The grade is bad.')).toHaveCount(count);
  }

  for (const text of ['There are defects.', 'The guard is in place.', 'The fault has a name.'])
    await expect(says(text)).toHaveCount(0);
  await page.getByText('Add', { exact: true }).click();
  await input(page, 'Fault').fill('Leak');
  await page.locator('#apply_button').click();
  await expect(says('There are defects.')).toBeVisible();
  await page.locator('#Guard').click();
  await expect(says('The guard is in place.')).toBeVisible();
  await expect(says('The fault has a name.')).toHaveCount(0);
  await nextOfReport(page).click();
  await expect(page.locator('oxel-signature-pad:visible')).toBeVisible();
});

test('a field that is hidden again decides nothing any more', async ({ application, page, server }) => {
  await openWith(
    page,
    application,
    server,
    `<field id="A"/>${when('a', 'A', filledIn)}<field id="B" visibleIf="a"/>${when('b', 'B', filledIn)}
     <field id="C" visibleIf="b"/><validation id="must" target="C"><rule type="0" value=""/></validation>`,
  );
  await input(page, 'A').fill('x');
  await input(page, 'B').fill('y');
  await expect(input(page, 'C')).toBeVisible();
  await input(page, 'A').fill('');
  await expect(input(page, 'C')).toHaveCount(0);
  await nextOfReport(page).click();
  await expect(page.locator('oxel-signature-pad:visible')).toBeVisible();
});
