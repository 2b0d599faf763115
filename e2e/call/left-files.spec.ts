import type { Page } from '@playwright/test';
import { callCard, openCall, openStep, press, startWork } from '../running-line/working-day';
import { configurationLink, enterPassword } from '../technician';
import { expect, test } from '../trial';

const photo = { name: 'IMG_1.JPG', mimeType: 'image/jpeg', buffer: Buffer.from('/9j/4AAQ', 'base64') };

/** The names of all files of calls that the device holds. */
function filesOnDevice(page: Page): Promise<string[]> {
  return page.evaluate(async () => {
    const resultOf = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const database = await resultOf(indexedDB.open('Disc'));
    const files = database.transaction('FileStorage').objectStore('FileStorage');
    const paths = (await resultOf(files.getAllKeys())).map(String);
    database.close();
    return paths
      .filter((path) => /\.mobile-oxel\/.*\/\d+\/./.test(path))
      .map((path) => path.split('/').at(-1)!);
  });
}

async function logOut(page: Page): Promise<void> {
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  await expect(page.getByTestId('loginButton')).toBeVisible();
}

test('a logout takes the photos of the step at hand to the office, and leaves none on the device', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  await openStep(page, 'Services').locator('oxel-button').filter({ hasText: 'Next' }).click();
  const files = openStep(page, 'Photos and documents');
  /** Gives the name that the photo has got. */
  const takePhoto = async () => {
    const before = await filesOnDevice(page);
    await files.getByTestId('attachmentListOpenMenu').click();
    const choosing = page.waitForEvent('filechooser');
    await page.getByText('Take picture').click();
    await (await choosing).setFiles(photo);
    await expect.poll(() => filesOnDevice(page)).toHaveLength(before.length + 1);
    return (await filesOnDevice(page)).find((name) => !before.includes(name))!;
  };
  const plan = files.locator('oxel-attachment-item').filter({ hasText: 'Circuit diagram hall 1' });
  await plan.getByRole('button', { name: 'Sync' }).click();
  await expect(plan).toContainText(' B');
  await takePhoto();
  await files.locator('oxel-button').filter({ hasText: 'Upload' }).click();
  await expect(page.locator('ion-toast').filter({ hasText: 'Upload complete' })).toBeVisible();
  const latest = await takePhoto();
  expect(await filesOnDevice(page)).toHaveLength(3);

  await logOut(page);
  expect(await filesOnDevice(page)).toEqual([]);

  await page.goto(`${application}#${configurationLink(server, 'R17')}`);
  await enterPassword(page, 'demo');
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  await press(page, 'Next');
  await openStep(page, 'Services').locator('oxel-button').filter({ hasText: 'Next' }).click();
  await expect(
    openStep(page, 'Photos and documents')
      .locator('oxel-attachment-item')
      .filter({ hasText: latest.split('.')[0] }),
  ).toBeVisible();
});
