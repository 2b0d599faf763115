import { callCard, startWork } from '../running-line/working-day';
import { expect, test } from '../trial';

test('the card of an open call shows where it is, on tiles of the server', async ({
  page,
  application,
  server,
  foreignRequests,
}) => {
  const tileRequests: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('LeafletMapProvider')) tileRequests.push(request.postData() ?? '');
  });
  await startWork(page, application, server);
  const map = callCard(page, 'Hallenbad Lindhofen').locator('oxel-map');
  await expect(map.locator('.pin')).toBeVisible();
  await expect(map.locator('.leaflet-tile-loaded').first()).toBeVisible();
  expect(tileRequests[0]).toMatch(/<tileSize>256<\/tileSize><x>\d+<\/x><y>-\d+<\/y><z>8<\/z>/);
  expect(foreignRequests.filter((address) => !address.startsWith(server.url))).toEqual([]);
});
