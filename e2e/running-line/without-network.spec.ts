import { laidOutText } from '../technician';
import { arrivedWork } from './arrived-work';
import { expect, test } from './phone';
import { callCard, fact, field, finishReports, leaveSite, openCall, press, startWork } from './working-day';

test('a call goes on without network, over restarts, and arrives once the network is back', async ({
  phone,
  application,
  server,
}) => {
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off');
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0', 'call 17 has state 4']);

  await phone.setOffline(true);
  await press(page, 'Arrived');
  await field(page, 'Comment').fill('Seal replaced');
  await phone.kill();

  page = await phone.start('offline');
  await expect(field(page, 'Comment')).toHaveValue('Seal replaced');
  await leaveSite(page);
  await press(page, 'OK');
  await expect(laidOutText(page, 'Check 2 of 3')).toBeVisible();
  await phone.kill();

  page = await phone.start('offline');
  await expect(laidOutText(page, 'Check 2 of 3')).toBeVisible();
  await press(page, 'OK', 'OK');
  await finishReports(page);
  await expect(fact(page, 'Comment')).toContainText('Seal replaced');
  await press(page, 'Done', 'Next call');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toContainText('Completed');
  expect(arrivedWork(server)).toHaveLength(2);

  await phone.setOffline(false);
  await expect
    .poll(() => arrivedWork(server).slice(2))
    .toEqual(['Task 17 has {"Comment":"Seal replaced"}', 'call 17 has state 5', 'call 17 has state 6']);
  await expect(page.locator('oxel-request-indicator > *')).toHaveCount(0);
  expect(arrivedWork(server)).toHaveLength(5);
});

test('a map that stayed blank without network comes once the network is back', async ({
  phone,
  application,
  server,
}) => {
  await startWork(await phone.start('online'), application, server);
  await phone.kill();

  const page = await phone.start('offline');
  const map = callCard(page, 'Hallenbad Lindhofen').locator('oxel-map');
  await expect(map.locator('.pin')).toBeVisible();
  await expect(map.locator('.leaflet-tile-loaded')).toHaveCount(0);
  await phone.setOffline(false);
  await expect(map.locator('.leaflet-tile-loaded').first()).toBeVisible();
});
