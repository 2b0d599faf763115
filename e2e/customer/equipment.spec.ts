/*
 * Moves a call to another object while the server refuses the change, and checks that the phone
 * keeps its own choice even when new data is fetched. Once the server accepts again, the waiting
 * request goes through and the server's record follows. The scripted answers and records steer
 * these phases, so their order matters: refuse, assign, change the call, synchronise, accept.
 */
import type { Page } from '@playwright/test';
import { inspect } from '../inspect';
import { arrivedWork } from '../running-line/arrived-work';
import { openCall, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

const object = (page: Page, name: string) =>
  page.locator('oxel-object-tree:visible .oxel-tree-label').filter({ hasText: name });
const assigned = (page: Page) => page.getByTestId('assigned-object');

test('the call is given to another object, which shows at once and outlasts what the server knows', async ({
  page,
  application,
  server,
}) => {
  const { records, answers } = server.world;
  const [lift, heater] = [18, 17].map((nr) => records.find('Object', nr)!);
  // Each of the two becomes the parent of the other: 18 points to 17 and 17 to 18. Such a ring
  // hangs below no root, and the tree has to show the other objects all the same, without the
  // lift.
  records.change('Object', 18, { ParentGUID: heater.GUID });
  records.change('Object', 17, { ParentGUID: lift.GUID });
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await openSideLine(page, 'Call › Equipment');
  await expect(object(page, 'Motor 5.5 kW')).toBeVisible();
  await expect(object(page, 'Lift')).toHaveCount(0);
  await inspect(page, 'equipment');

  await object(page, 'Circulation pump UP-2').click();
  await expect(page.getByText('Suction side valve turns hard')).toBeVisible();
  await page.locator('ion-segment-button', { hasText: 'Object history' }).click();
  await expect(page.getByText('Shaft seal replaced, trial run')).toBeVisible();
  await inspect(page, 'history of an object');
  await page.locator('ion-modal').getByText('OK').click();

  // The high count keeps the refusal up however often the phone tries, until the answers are
  // emptied below.
  answers.set('MobileEditObjectAssignment', [{ status: 503, times: 1000 }]);
  await assigned(page).getByRole('button').click();
  await page.getByRole('radio', { name: 'Circulation pump UP-1' }).click();
  await inspect(page, 'object assignment');
  await page.locator('ion-modal').getByText('OK').click();
  await expect(assigned(page)).toContainText('Circulation pump UP-1');
  // Changes another field of the same call, so that the synchronisation has something to bring for
  // it while the server still holds the old object.
  records.change('Task', 17, { Comment: 'Ring twice' });
  // Requests from before would satisfy the poll at once, so only those behind this position are
  // looked at.
  const { length } = server.world.received.all;
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('requestQueueSync').click();
  const arrived = () => server.world.received.all.slice(length).map(({ service }) => service);
  await expect.poll(arrived).toContain('MobileData');
  await expect(assigned(page)).toContainText('Circulation pump UP-1');

  answers.set('MobileEditObjectAssignment', []);
  // By key: a tap as quick as this one passes for the second of a double tap.
  await page.getByTestId('requestQueueSync').press('Enter');
  await expect.poll(() => records.find('Task', 17)?.ObjectNr).toBe(11);
  await expect(page.locator('oxel-request-indicator > *')).toHaveCount(0);
  // The new object goes to the server by its own request and must not turn up a second time as a
  // changed field of the call.
  expect(arrivedWork(server).filter((work) => work.includes('ObjectNr'))).toEqual([]);
});
