import type { Locator } from '@playwright/test';
import { callCard, startWork } from './running-line/working-day';
import { expect, test } from './trial';

test.use({ viewport: { width: 1280, height: 800 } });

test('no line of the day is longer than the eye can follow', async ({ page, application, server }) => {
  await startWork(page, application, server);
  const widthOf = async (part: Locator) => (await part.boundingBox())!.width;
  expect(await widthOf(callCard(page, 'Hallenbad Lindhofen'))).toBeLessThanOrEqual(720);
  await page.locator('oxel-side-menu').getByText('Journal').click();
  const entry = page.locator('oxel-worker-journal-entry').first();
  await expect(entry).toBeVisible();
  expect(await widthOf(entry)).toBeLessThanOrEqual(720);

  // The menu stays, and with it the focus would.
  await page.locator('oxel-side-menu').getByText('Settings').click();
  await expect(page.locator('oxel-settings')).toBeFocused();
});
