import { arrivedWork } from '../running-line/arrived-work';
import { button, callCard, openBreakMenu, openCall, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { laidOutText } from '../technician';
import { expect, test } from '../trial';

test('the tour that was chosen is the one that the next screen speaks of', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Earlier routes');
  const tours = page.locator('oxel-tour-list #infiniteListHeightDiv > oxel-item');
  await expect(tours).toHaveCount(3);
  await expect(tours.nth(1)).toContainText('18:10');
  await tours.nth(1).click();
  await expect(laidOutText(page, '1 calls')).toBeVisible();
  await expect(page.locator('oxel-tour-details oxel-map .pin')).toHaveCount(1);

  await button(page, 'Close').click();
  await openCall(page, 'Hallenbad Lindhofen');
});

test('work goes on in today’s tour while an earlier one is open', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Earlier routes');
  await page.locator('oxel-tour-list #infiniteListHeightDiv > oxel-item').first().click();
  await expect(button(page, 'Close')).toBeVisible();
  await openSideLine(page, 'Route');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await openBreakMenu(page);
  await page.getByRole('button', { name: 'Traffic jam' }).click();
  await expect(page.getByTestId('oxel-floating-message')).toContainText('Traffic jam since');

  await openSideLine(page, 'Earlier routes › Route');
  await button(page, 'Close').click();
  await press(page, 'End of work');
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(button(page, 'Done')).toBeVisible();
  await expect.poll(() => arrivedWork(server)).toEqual([0, 3, 4, 5].map((type) => `time stamp ${type}`));
  expect(server.world.records.find('TourData', 7)?.Status).toBe(1 + 16 + 32);
});
