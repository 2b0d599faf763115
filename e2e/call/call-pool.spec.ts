import type { Page } from '@playwright/test';
import { arrivedWork } from '../running-line/arrived-work';
import { expect, test } from '../running-line/phone';
import { button, callCard, field, press, startWork } from '../running-line/working-day';
import { inspect } from '../inspect';
import { choose, openSettings } from '../settings-page';
import { openSideLine } from '../side-line';
import { laidOutText } from '../technician';

const offered = (page: Page) => page.locator('oxel-call-pool:visible oxel-interpolatable-list-item');
const distances = (page: Page) => offered(page).locator('.top');
const closeMessage = async (page: Page, text: string) => {
  const message = page.getByRole('alertdialog').filter({ hasText: text });
  await message.getByRole('button', { name: 'OK' }).click();
  await expect(message).toHaveCount(0);
};

test('the pool shows the nearest call first, in the unit and the language that are chosen meanwhile', async ({
  page,
  application,
  server,
  complaints,
}) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Call pool');
  await page.locator('ion-segment-button', { hasText: 'Sort by distance' }).click();
  await expect(distances(page)).toHaveText(['0.8 km', '1.5 km', '3.2 km']);
  await inspect(page, 'call pool');
  await page.locator('oxel-call-pool oxel-searchbar input').fill('PARKALLEE');
  await expect(offered(page)).toHaveCount(1);
  await page.locator('oxel-call-pool oxel-searchbar input').fill('');

  await openSettings(page);
  await choose(page, 'settingsDistanceUnitSelect', 'Miles');
  await choose(page, 'settingsLocaleSelect', 'Deutsch');
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(distances(page)).toHaveText(['0,5 mi', '0,9 mi', '2 mi']);
  await expect(page.getByText('Nach Entfernung sortieren')).toBeVisible();
  expect(complaints).toEqual([]);
});

test('a call is taken from the pool once the server has agreed, and by one technician alone', async ({
  phone,
  application,
  server,
}) => {
  const { records, answers } = server.world;
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openSideLine(page, 'Call pool');
  await expect(offered(page)).toHaveCount(3);

  records.change('Task', 28, { TourEngineerNr: 6, TourNr: 10 });
  await offered(page).filter({ hasText: 'C-28' }).click();
  await press(page, 'Take');
  await closeMessage(page, 'Active call has changed on server side.');
  await expect(laidOutText(page, 'Already taken')).toBeVisible();
  await press(page, 'Back');
  await expect(offered(page)).toHaveCount(2);

  await phone.setOffline(true);
  const notice = page.getByText('No internet connection');
  await expect(notice).toBeVisible();
  await offered(page).filter({ hasText: 'C-29' }).click();
  await press(page, 'Take');
  await closeMessage(page, 'Server not reachable');
  await phone.setOffline(false);
  await expect(notice).toBeHidden();

  answers.set('MobileSetCallState', [{ connection: 'silent', applied: false }]);
  await button(page, 'Take').dblclick();
  await expect.poll(() => answers.all['MobileSetCallState']).toBeUndefined();
  await phone.kill();
  page = await phone.start('online');
  await expect(button(page, 'Set off')).toBeVisible();
  await page.locator('#cancelButton').click();
  const taken = callCard(page, 'Seniorenhaus Lindenhof');
  await expect(taken).toBeVisible();
  // Nobody has planned an arrival.
  await expect(taken).not.toContainText(/\d:\d\d/, { timeout: 5000 });
  expect(records.find('Task', 29)).toMatchObject({ Status: 2, TourEngineerNr: 5 });
});

test('a call that was taken opens at once, and stays the technician’s own until the office takes it away', async ({
  phone,
  application,
  server,
}) => {
  const { records, received } = server.world;
  let page = await phone.start('online');
  await page.clock.install();
  await startWork(page, application, server);
  await openSideLine(page, 'Call pool');
  await offered(page).filter({ hasText: 'C-27' }).click();
  await press(page, 'Take', 'Set off');
  await expect(button(page, 'Arrived')).toBeVisible();
  const contexts = () =>
    received.all
      .filter(({ service, answer }) => service === 'MobileData' && answer)
      .map(({ body }) => (JSON.parse(body) as { SyncContext: string }).SyncContext);
  const synchronise = async () => {
    const earlier = contexts().length;
    await page.clock.runFor('01:00');
    await expect.poll(() => [...new Set(contexts().slice(earlier))]).toEqual(['Default']);
  };
  await expect.poll(() => contexts().at(-1)).toBe('Default');
  await synchronise();
  await synchronise();
  await phone.kill();

  page = await phone.start('offline');
  await expect(page.getByText('Bäckerei Immel').locator('visible=true').first()).toBeVisible();
  await press(page, 'Arrived');
  await field(page, 'Comment').fill('Fuse replaced');
  await press(page, 'Next');
  const own = ['time stamp 0', 'call 27 has state 2', 'call 27 has state 4'];
  expect(arrivedWork(server)).toEqual(own);
  await phone.setOffline(false);
  const later = ['Task 27 has {"Comment":"Fuse replaced"}', 'call 27 has state 5'];
  await expect.poll(() => arrivedWork(server)).toEqual([...own, ...later]);

  records.change('Task', 27, { TourNr: 10, TourEngineerNr: 6 });
  await phone.kill();
  page = await phone.start('online');
  await closeMessage(page, 'active call removed');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
});
