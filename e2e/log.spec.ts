import { input } from './reports/report-steps';
import { field, leaveSite, nextOfReport, openCall, press, sign, startWork } from './running-line/working-day';
import { openSettings } from './settings-page';
import { expect, test } from './trial';

test('the log tells of a call and its reports without what was typed and signed', async ({
  page,
  application,
  server,
}) => {
  const typed = { comment: 'The caretaker Lindqvist is ill', pressure: '2.1734', signer: 'Katharina Brandt' };
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  await field(page, 'Comment').fill(typed.comment);
  await leaveSite(page);
  await press(page, 'OK', 'OK', 'OK');
  await input(page, 'Pressure').fill(typed.pressure);
  await nextOfReport(page).click();
  await input(page, 'Customer').fill(typed.signer);
  await sign(page.locator('oxel-signature-pad:visible'));
  await nextOfReport(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await press(page, 'Done', 'Next call');
  const arrived = () => server.world.received.all.map(({ body }) => body).join('\n');
  const polyLines = /<PolyLines>(.{10,}?)<\/PolyLines>/;
  for (const text of Object.values(typed)) await expect.poll(arrived).toContain(text);
  await expect.poll(arrived).toMatch(polyLines);
  const [, signature] = polyLines.exec(arrived())!;

  await openSettings(page);
  await page.locator('ion-segment-button', { hasText: 'Maintenance options' }).click();
  await page.getByTestId('settingsSendProblem').click();
  await expect(page.getByText('Problem report sent.')).toBeVisible();
  const log = server.world.received.all.find(({ service }) => service.endsWith('.txt'))!.body;
  // What support compares with the office is there.
  expect(log).toContain("'MobileSendSignature', body: '");
  expect(log).toContain('<CallNr>17</CallNr>');
  for (const text of [...Object.values(typed), signature]) expect.soft(log).not.toContain(text);
});
