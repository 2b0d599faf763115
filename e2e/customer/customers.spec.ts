/*
 * Follows a technician from the customer list to the earlier calls of one customer, then takes the
 * network away and gives it back. The steps build on each other: calls fetched online have to
 * remain offline, a filter that was not used before has to fail offline, and the returning network
 * has to fill the table without another tap. At the end the number of history requests shows that
 * a change of language asks the server nothing new.
 */
import type { Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { inspect } from '../inspect';
import { press, startWork } from '../running-line/working-day';
import { choose, openSettings } from '../settings-page';
import { openSideLine } from '../side-line';
import { loseNetwork } from '../technician';
import { expect, test } from '../trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

const customer = (page: Page, name: string) =>
  page.locator('oxel-customer-list:visible button').filter({ hasText: name });
const calls = (page: Page) => page.locator('oxel-call-history:visible oxel-data-table .card');
const notice = (page: Page) => page.locator('oxel-notification');
/**
 * Counts the history requests received so far; two counts compared tell whether the steps between
 * them asked again.
 */
const questions = ({ world }: StandInServer) =>
  world.received.all.filter(({ service }) => service === 'MobileGetCustomerCallHistory').length;

test('a customer is found with all his calls, which stay when the network goes', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Customers');
  await expect(customer(page, 'Stadtbücherei')).toBeVisible();
  await inspect(page, 'customers');
  // Neither word is part of the name that is found, so the search has to look at other data of the
  // customer as well.
  await page.locator('oxel-customer-list oxel-searchbar input').fill('K-2 38999');
  await expect(customer(page, 'Stadtbücherei')).toHaveCount(0);
  await customer(page, 'Hallenbad Lindhofen').click();
  await expect(page.getByText('Annegret Wiesenthal')).toBeVisible();
  await inspect(page, 'customer');

  await press(page, 'Earlier calls');
  await expect(calls(page).first()).toContainText('17');
  await inspect(page, 'call history');
  await loseNetwork(page);
  await expect(notice(page)).toContainText('No internet connection.');
  await calls(page).first().click();
  await expect(calls(page).first()).toContainText('17');

  await page.getByRole('button', { name: 'Table filter' }).click();
  await page.getByTestId('customer_call_history_filter_modal_task_type_select').click();
  await page.getByRole('radio', { name: 'INSPECT' }).click();
  await expect(page.locator('ion-popover')).toHaveCount(0);
  await inspect(page, 'filter');
  await page.locator('ion-modal').getByText('OK').click();
  // Nothing was stored for the filtered question, so it fails, and the table is empty instead of
  // going on with the unfiltered calls.
  await expect(notice(page)).toContainText('Request failed.');
  await expect(calls(page)).toHaveCount(0);
  await page.context().setOffline(false);
  await expect(calls(page)).toHaveCount(2);
  await expect(notice(page)).toBeHidden();

  // Read only after the table has filled again, so that the request made on the return of the
  // network isn't taken for one caused by the new language.
  const asked = questions(server);
  await openSettings(page);
  await choose(page, 'settingsLocaleSelect', 'Deutsch');
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(calls(page).first()).toContainText('Kunde nicht angetroffen');
  // Compared after the German text has appeared; earlier, the page might not have had the time to
  // ask again.
  expect(questions(server)).toBe(asked);
  await calls(page).first().click();
  await expect(page.getByText('C-103')).toBeVisible();
});
