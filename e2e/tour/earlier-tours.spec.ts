import { button, openCall, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { laidOutText } from '../technician';
import { expect, test } from '../trial';

test('the tour that was chosen is the one that the next screen speaks of', async ({
  page,
  application,
  server,
}) => {
  server.world.reset();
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
