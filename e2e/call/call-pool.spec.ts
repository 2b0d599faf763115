import type { Page } from '@playwright/test';
import { expect, test } from '../running-line/phone';
import { callCard, startWork } from '../running-line/working-day';
import { inspect } from '../inspect';
import { choose, openSettings } from '../settings-page';
import { openSideLine } from '../side-line';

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
  server.world.reset();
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
  server.world.reset();
  const { records, answers } = server.world;
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openSideLine(page, 'Call pool');
  await expect(offered(page)).toHaveCount(3);

  records.change('Task', 28, { TourEngineerNr: 6, TourNr: 10 });
  await offered(page).filter({ hasText: 'C-28' }).click();
  await closeMessage(page, 'Active call has changed on server side.');
  await expect(offered(page)).toHaveCount(2);

  await phone.setOffline(true);
  const notice = page.getByText('No internet connection');
  await expect(notice).toBeVisible();
  await offered(page).filter({ hasText: 'C-29' }).click();
  await closeMessage(page, 'Server not reachable');
  await expect(offered(page)).toHaveCount(2);
  await phone.setOffline(false);
  await expect(notice).toBeHidden();

  answers.set('MobileSetCallState', [{ connection: 'silent', applied: false }]);
  await offered(page).filter({ hasText: 'C-29' }).dblclick();
  await expect.poll(() => answers.all['MobileSetCallState']).toBeUndefined();
  await phone.kill();
  page = await phone.start('online');
  const taken = callCard(page, 'Seniorenhaus Lindenhof');
  await expect(taken).toBeVisible();
  // Nobody has planned an arrival.
  await expect(taken).not.toContainText(/\d:\d\d/, { timeout: 5000 });
  expect(records.find('Task', 29)).toMatchObject({ Status: 4, TourEngineerNr: 5 });
});
