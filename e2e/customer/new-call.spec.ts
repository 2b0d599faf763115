/*
 * Creates a call for a customer and works on it up to its photo, killing the application in
 * between: with a half filled form, after saving, and with a photo just taken. After each start
 * the work has to stand where it was. The server's records and the uploads it received show that
 * the call and the photo arrived under the same number.
 */
import { inspect } from '../inspect';
import { expect, test } from '../running-line/phone';
import { button, openStep, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';

const photo = { name: 'IMG_1.JPG', mimeType: 'image/jpeg', buffer: Buffer.from('/9j/4AAQ', 'base64') };

test('a new call for a customer is worked on like any other, over a restart', async ({
  phone,
  application,
  server,
}) => {
  const { records, answers, received } = server.world;
  // With a call 4710 on the server, the one created here gets 4711, the number that the checks
  // below look for.
  records.create('Task', 4710, {});
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openSideLine(page, 'Customers');
  await page.locator('oxel-customer-list button').filter({ hasText: 'Hallenbad Lindhofen' }).click();
  await press(page, 'Create call');

  await page.getByTestId('call-create-task-type').click();
  // It gets its name when it stands.
  await expect(page.getByRole('dialog')).toHaveAttribute('aria-label', /./);
  await inspect(page, 'call types');
  await page.getByRole('radio', { name: 'INSPECT' }).click();
  await page.locator('ion-modal').getByText('OK').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // A function and not a constant, because page is replaced at each start: a locator kept from
  // before would belong to the page that was killed.
  const comment = () => page.getByTestId('call-create-comment').locator('textarea').first();
  await comment().fill('Pump 3 is loud, too');
  await inspect(page, 'new call');
  await phone.kill();
  page = await phone.start('online');
  await expect(comment()).toHaveValue('Pump 3 is loud, too');
  // The refusal holds for one request, so the first Save fails and the second goes through.
  answers.set('Call', [{ status: 503 }]);
  await press(page, 'Save');
  await expect(page.getByText('HTTP error code: 503')).toBeVisible();
  // What it says leaves the way to try again free.
  await button(page, 'Save').click({ trial: true, timeout: 5000 });
  await expect(comment()).toHaveValue('Pump 3 is loud, too');
  await press(page, 'Save');
  await expect(button(page, 'Set off')).toBeVisible();
  await phone.kill();
  // Without network the call can only come from what the phone has stored.
  page = await phone.start('offline');
  await expect(page.getByText('Pump 3 is loud, too')).toBeVisible();
  await phone.setOffline(false);
  // The customer comes from the page the form was opened on and the type from the choice INSPECT.
  // The test enters no duration, so the 60 has to be filled in without it.
  expect(records.find('Task', 4711)).toMatchObject({ CustomerNr: 2, TaskType: 2, PlanDuration: 60 });

  await press(page, 'Set off', 'Arrived', 'Next');
  await openStep(page, 'Services').locator('oxel-button').filter({ hasText: 'Next' }).click();
  const files = () => openStep(page, 'Photos and documents');
  await files().getByTestId('attachmentListOpenMenu').click();
  // The wait begins before the tap, since a chooser that opens earlier would be missed. It is
  // awaited only after the tap that causes it.
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Take picture').click();
  await (await choosing).setFiles(photo);
  await expect(files().locator('oxel-attachment-item')).toHaveCount(1);
  await phone.kill();

  page = await phone.start('online');
  await expect(files().locator('oxel-attachment-item')).toContainText('4711_');
  await files().locator('oxel-button').filter({ hasText: 'Next' }).click();
  await expect(openStep(page, 'Material')).toBeVisible();
  // Comparing with a list of one also fails when the restart sends the photo twice, not only when
  // it is lost or goes to another call.
  await expect
    .poll(() => received.all.filter(({ service }) => service === 'AddAttachment').map(({ body }) => body))
    .toEqual([expect.stringContaining('<QVID>4711</QVID>')]);
});
