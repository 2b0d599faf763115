import { expect, test } from '../running-line/phone';
import { openCall, openStep, press, startWork } from '../running-line/working-day';

const photo = { name: 'IMG_1.JPG', mimeType: 'image/jpeg', buffer: Buffer.from('/9j/4AAQ', 'base64') };

test('a photo from a cellar is named, outlives the application, and arrives with the network', async ({
  phone,
  application,
  server,
}) => {
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  await openStep(page, 'Services').locator('oxel-button').filter({ hasText: 'Next' }).click();
  const files = () => openStep(page, 'Photos and documents');
  const file = (name: string) => files().locator('oxel-attachment-item').filter({ hasText: name });

  await file('Circuit diagram hall 1').getByRole('button', { name: 'Sync' }).click();
  await expect(file('Circuit diagram hall 1')).toContainText(' B');
  const opened = page.waitForEvent('download');
  await file('Circuit diagram hall 1').locator('.thumbnail').click();
  expect((await opened).suggestedFilename()).toBe('Circuit diagram hall 1.pdf');

  await phone.setOffline(true);
  await files().getByTestId('attachmentListOpenMenu').click();
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Take picture').click();
  await (await choosing).setFiles(photo);
  await expect(files().locator('oxel-attachment-item')).toHaveCount(3);
  const taken = files().locator('oxel-attachment-item').filter({ hasText: '17_' });
  await taken.locator('.more button').click();
  // Without a finger: it slides under the one that opened it, and its tap would pass for the second of a double tap.
  await taken.getByText('Rename').dispatchEvent('click');
  await page.locator('oxel-attachment-item input').fill('Leak below pump 2');
  await page.keyboard.press('Enter');
  await expect(file('Leak below pump 2.jpeg')).toBeVisible();
  await phone.kill();

  page = await phone.start('offline');
  const sign = file('Leak below pump 2.jpeg').locator('.sync oxel-icon');
  await files().locator('oxel-button').filter({ hasText: 'Upload' }).click();
  await expect(file('Leak below pump 2.jpeg').getByRole('button', { name: 'Sync' })).toBeDisabled();
  await expect(sign).toHaveJSProperty('name', 'cloud-upload');
  await phone.setOffline(false);
  await expect(page.locator('ion-toast').filter({ hasText: 'Upload complete' })).toBeVisible();
  await expect(sign).toHaveJSProperty('name', 'cloud-done');
  const arrived = () =>
    server.world.records.all('Attachments').filter(({ Name }) => Name === 'Leak below pump 2.jpeg');
  await expect.poll(arrived, { timeout: 30_000 }).toHaveLength(1);
  expect(server.world.documents.get(arrived()[0].Nr)).toBe(photo.buffer.toString('base64'));
});
