import { expect, test } from '../running-line/phone';
import { nextOfReport, sign } from '../running-line/working-day';
import { configurationLink, enterPassword, logIn } from '../technician';
import {
  arrivedReports,
  arrivedSignatures,
  callReport,
  customerReport,
  input,
  openReport,
  save,
} from './report-steps';
import { serveReportWorkflow } from './report-workflow';

test.beforeEach(({ server }) => {
  serveReportWorkflow(server);
});

test('a report outlasts everything that can happen to a phone, and arrives once, as it was last', async ({
  application,
  phone,
  server,
}) => {
  test.slow();
  let page = await phone.start('online');
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await phone.setOffline(true);
  await input(page, 'Pressure').fill('2.1');
  await page.locator('#Emergencystop:visible').click();
  for (const fault of ['Leaking', 'Knocking']) {
    await page.getByText('Add', { exact: true }).click();
    await input(page, 'Fault').fill(fault);
    if (fault === 'Knocking') await page.locator('ion-modal #Repaired').click();
    await page.locator('#apply_button').click();
    await expect(page.locator('ion-modal')).toHaveCount(0);
  }
  await save(page).click();
  await expect(save(page)).toBeVisible();
  await input(page, 'Pressure').fill('2.5');
  await phone.kill();

  page = await phone.start('offline');
  await expect(input(page, 'Pressure')).toHaveValue('2.5');
  await expect(page.locator('oxel-data-table:visible')).toContainText(/Leaking.*Knocking.*Yes/s);
  await nextOfReport(page).click();
  await expect(page.locator('oxel-signature-pad')).toBeVisible();
  expect(arrivedReports(server, callReport)).toEqual([]);

  await phone.setOffline(false);
  await expect.poll(() => arrivedReports(server, callReport).length).toBe(1);
  const [rows] = arrivedReports(server, callReport);
  expect(rows.slice(2)).toEqual([
    'System=Circulation pump 2',
    'Serial no.=WP-7 0148 22B',
    'Pressure=2.5',
    expect.stringMatching(/^Next maintenance=\d{4}-/),
    'Emergency stop=1',
    'Guards=0',
    'Second visit=0',
    'Reason=',
    'Faults=',
    '=',
    'Fault=Leaking',
    'Repaired=0',
    '=',
    'Fault=Knocking',
    'Repaired=1',
  ]);
});

test('a customer signs, and nothing of it can be changed afterwards', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await nextOfReport(page).click();
  await input(page, 'Customer').fill('Katharina Brandt');
  const pad = page.locator('oxel-signature-pad:visible');
  // A single tap is no signature.
  await pad.click();
  await nextOfReport(page).click();
  await expect(page.getByTestId('reportInvalidNotification')).toBeVisible();
  await expect(page.getByText('This field is required.')).toBeVisible();

  // At the end of a page that large letters make long, all that gets lower pulls the pad along.
  await page.setViewportSize({ width: 360, height: 740 });
  await page.evaluate(() => (document.documentElement.style.fontSize = '160%'));
  await pad.evaluate((pad) => pad.nextElementSibling!.scrollIntoView());
  const place = await pad.boundingBox();
  await sign(pad);
  await expect(page.getByTestId('reportInvalidNotification')).toBeHidden();
  // The customer has only begun, and goes on where the pad was.
  expect(await pad.boundingBox()).toEqual(place);
  await save(page).dblclick();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  expect(arrivedReports(server, customerReport)).toEqual([]);
  await save(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(page.getByTestId('reportDisabled')).toBeVisible();
  await expect(input(page, 'Customer')).toBeDisabled();

  await expect.poll(() => arrivedSignatures(server).length).toBe(1);
  const [bytes] = arrivedSignatures(server);
  expect(bytes.length).toBeGreaterThan(4);
  expect(Math.max(...bytes)).toBeGreaterThan(50);
  expect(arrivedReports(server, customerReport)).toHaveLength(1);
});

test('the report of a finished call can be looked at, and left without a word', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await input(page, 'Pressure').fill('2.1');
  server.world.records.change('Task', 17, { Status: 6 });
  // The synchronisation behind it brings the new state of the call.
  await nextOfReport(page).click();
  const pad = page.locator('oxel-signature-pad:visible');
  await expect(pad).toBeVisible();
  const [back, forth] = [0, 1].map((way) => page.locator('oxel-stepper:visible .arrow').nth(way));
  await back.click();
  await expect(page.getByTestId('reportDisabled')).toBeVisible();
  await expect(input(page, 'Pressure')).toBeDisabled();
  await expect(input(page, 'Pressure')).toHaveValue('2.1');
  await forth.click();
  await expect(pad).toBeInViewport();
  expect(arrivedReports(server, callReport)).toHaveLength(1);
});

test('a broken template says what is missing, and the technician goes on', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Wasserwerk Lindetal');
  await expect(page.getByText('No report template')).toBeVisible();
  await expect(save(page)).toHaveCount(0);
  await nextOfReport(page).click();
  await expect(input(page, 'Customer')).toBeVisible();
});

test('what is missing comes into sight, also out of a group that was folded up', async ({
  application,
  page,
  server,
}) => {
  const others = Array.from({ length: 20 }, (_, at) => `<field id="F${at}"/>`).join('');
  server.world.records.change('ReportTemplateData', 1, {
    TemplateXml: `<report type="1"><page title="">
      <group id="Safety" text="Safety check"><check id="Tested" text="Emergency stop tested"/></group>
      <validation id="v" target="Tested"><rule type="2" value="1"/></validation>${others}</page></report>`,
  });
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  const box = page.locator('#Tested:visible');
  await page.getByText('Safety check').click();
  await expect(box).toHaveCount(0);
  await input(page, 'F19').scrollIntoViewIfNeeded();
  await nextOfReport(page).click();
  await expect(box).toBeInViewport();
});

test('the notice of what is missing lies over the fields, but never over the one that is typed in', async ({
  application,
  page,
  server,
}) => {
  const isOnTop = (part: Element) => {
    const { left, top, width, height } = part.getBoundingClientRect();
    return part.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  };
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  const pressure = input(page, 'Pressure');
  await pressure.fill('17');
  await nextOfReport(page).click();
  const notice = page.getByTestId('reportInvalidNotification');
  await expect(notice).toBeVisible();
  await page.setViewportSize({ width: 360, height: 600 });
  // The field that is wrong is still on its way to the middle.
  await expect(async () => {
    await pressure.evaluate((field) => field.scrollIntoView({ block: 'start' }));
    expect(await pressure.evaluate(isOnTop)).toBe(false);
  }).toPass();
  expect(await notice.evaluate(isOnTop)).toBe(true);

  await pressure.focus();
  await page.setViewportSize({ width: 360, height: 440 });
  await expect.poll(() => pressure.evaluate(isOnTop)).toBe(true);
});

test('conditions and limits follow what is typed', async ({ application, page, server }) => {
  const TemplateXml = `<report type="1"><page title="=A">
    <label id="l1" top="0" left="0" width="80" height="20" text="Remark"/>
    <field id="Prüfung 1" top="0" left="100" width="100" height="20" default="Call {2} of {5}"/>
    <field id="N" top="40" left="100" width="100" height="20"/>
    <validation id="v1" target="N"><rule type="10"/><rule type="5" value="5"/><rule type="4" value="10"/></validation>
    <validation id="v2" target="Prüfung 1"><rule type="9" value="5"/><rule type="0" value=""/></validation>
    <condition id="c1"><ref target="v2"/></condition>
    <field id="x" top="80" left="100" width="100" height="20" visibleIf="c1"/>
    </page></report>`;
  server.world.records.change('ReportTemplateData', 1, { TemplateXml });
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await expect(input(page, 'Pruefung1')).toHaveValue(/^Call C-17 of /);
  await expect(input(page, 'x')).toHaveCount(0);
  await input(page, 'Pruefung1').fill('ok');
  await expect(input(page, 'x')).toBeVisible();
  await input(page, 'Pruefung1').fill('');
  await expect(input(page, 'x')).toHaveCount(0);

  await input(page, 'N').fill('5');
  await expect(page.getByText('The minimum value of 6 is not reached.')).toBeVisible();
  await input(page, 'N').fill('6');
  await expect(page.getByText('The minimum value')).toHaveCount(0);
});

test('numbers reach the office as they stand in a German report, also from an English phone', async ({
  application,
  page,
  server,
}) => {
  const numbers = ['Hours', 'Price', 'Postcode', 'Length'];
  const fieldAt = (id: string, at: number) =>
    `<field id="${id}" top="${at * 40}" left="100" width="100" height="20"/>
    <validation id="v${id}" target="${id}"><rule type="10"/></validation>`;
  const TemplateXml = `<report type="1"><page title="Numbers">${numbers.map(fieldAt).join('')}
    <list id="Parts" text="Parts" top="200"><cmplx>${fieldAt('Weight', 0)}</cmplx></list></page></report>`;
  const places = ['Report', 'Page1', ...numbers].map((Name, ReportIndex) => ({
    Name,
    Value: '',
    ReportIndex,
    ParentIndex: ReportIndex > 1 ? 1 : 0,
    Type: callReport,
  }));
  const template = { TemplateXml, TemplateDataItems: JSON.stringify(places) };
  server.world.records.change('ReportTemplateData', 1, template);
  await page.goto(`${application}#${configurationLink(server, 'R17', 'de')}`);
  await enterPassword(page, 'demo');
  await openReport(page, 'Hallenbad Lindhofen');
  for (const [field, text] of ['123,456', '12,50 €', '01067', '1.250'].entries())
    await input(page, numbers[field]).pressSequentially(text);
  await page.getByText('Hinzufügen', { exact: true }).tap();
  await expect(page.getByText('Keine eindeutige Zahl. Bitte so schreiben: 1250 / 1.25')).toBeVisible();
  await input(page, 'Weight').pressSequentially('2,5');
  await page.locator('#apply_button').tap();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // A tap selects what stands there.
  await input(page, 'Length').tap();
  await page.keyboard.type('1.25');
  await nextOfReport(page).click();
  await expect.poll(() => arrivedReports(server, callReport).length).toBe(1);
  expect(arrivedReports(server, callReport)[0]).toEqual(
    expect.arrayContaining(['Hours=123.456', 'Price=12.5', 'Postcode=01067', 'Length=1.25', 'Weight=2.5']),
  );
});

test('a tap on the symbol in a field opens the camera, not the keyboard', async ({
  application,
  page,
  server,
}) => {
  await logIn(page, application, server);
  await openReport(page, 'Hallenbad Lindhofen');
  await page.getByRole('button', { name: 'Serial no.' }).click();
  await expect(page.locator('oxel-scanner-with-toolbar')).toBeVisible();
});
