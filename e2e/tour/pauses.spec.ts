import type { Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { arrivedWork } from '../running-line/arrived-work';
import { expect, test } from '../running-line/phone';
import { button, callCard, openBreakMenu, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { logIn } from '../technician';

const pauseCard = (page: Page, text: string) => page.locator('oxel-pause-card').filter({ hasText: text });
const bar = (page: Page) => page.getByTestId('oxel-floating-message');
const yes = (page: Page) => page.getByRole('button', { name: 'Yes' });
const tour = ({ world }: StandInServer) => world.records.find('TourData', 7);

/** Fills in the form and leaves it open. */
async function enterAbsence(page: Page, note: string): Promise<void> {
  await openBreakMenu(page);
  await page.getByRole('button', { name: 'Absence during the day', exact: true }).click();
  await page.getByTestId('interruption-modal-text').locator('input').fill(note);
}

test('the calendar keeps the focus from the fields below it', async ({ phone, application, server }) => {
  const page = await phone.start('online');
  const errors: Error[] = [];
  page.on('pageerror', (error) => errors.push(error));
  await startWork(page, application, server);
  await enterAbsence(page, 'Bank');
  await page.locator('ion-modal .oxel-field').filter({ hasText: 'Date' }).click();
  await expect(page.locator('ion-datetime .calendar-month').first()).toBeVisible();
  const duration = page.locator('ion-modal oxel-amount input');
  await duration.focus();
  await expect(duration).not.toBeFocused();
  expect(errors).toEqual([]);
});

test('a break outlives the application, closes the calls and ends once', async ({
  phone,
  application,
  server,
}) => {
  let page = await phone.start('online');
  await startWork(page, application, server);
  await pauseCard(page, 'Break:').getByText('Break:').click();
  await yes(page).click();
  await expect(bar(page)).toContainText('Break since');
  await expect.poll(() => tour(server)?.Break1Status).toBe(5);

  await phone.kill();
  page = await phone.start('online');
  await expect(bar(page)).toContainText('Break since');
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  await expect(button(page, 'Set off')).toHaveAttribute('disabled', '');
  await bar(page).click();
  await yes(page).click();
  await expect(bar(page)).toBeHidden();
  await expect(button(page, 'Set off')).not.toHaveAttribute('disabled');
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0', 'time stamp 1', 'time stamp 2']);
});

test('the menu of breaks is there again when the application ended under it', async ({
  phone,
  application,
  server,
}) => {
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openSideLine(page, 'Break');
  const jam = () => page.getByRole('button', { name: 'Traffic jam' });
  await expect(jam()).toBeVisible();
  await phone.kill();
  page = await phone.start('online');
  await jam().click();
  await expect(bar(page)).toContainText('Traffic jam since');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
});

test('a break that was forgotten yesterday is asked for once, and until it is answered', async ({
  phone,
  application,
  server,
}) => {
  const running = { Status: 1 + 16 + 64, Break1Status: 5, Break1: 715, Break1Start: 715 };
  server.world.records.change('TourData', 6, running);
  let page = await phone.start('online');
  await logIn(page, application, server);
  const submit = () => page.getByTestId('break-modal-submit');
  await expect(submit()).toBeVisible();
  await phone.kill();
  page = await phone.start('online');
  await submit().click();
  await expect(submit()).toHaveCount(0);
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 2']);
  expect(server.world.records.find('TourData', 6)).toMatchObject({ Status: 17, Break1Minutes: 30 });
});

test('an absence goes on after the application has ended, and one entered meanwhile is not lost', async ({
  phone,
  application,
  server,
}) => {
  server.world.records.change('Interruption', 900, { reihenfolge: 1 });
  let page = await phone.start('online');
  await startWork(page, application, server);
  await pauseCard(page, 'Collect spare parts').getByText('Collect spare parts').click();
  await yes(page).click();
  await expect(bar(page)).toContainText('Store - since');
  await expect.poll(() => server.world.records.find('Interruption', 900)?.State).toBe(5);

  server.world.answers.set('Break', [{ connection: 'cut', times: 1000 }]);
  await enterAbsence(page, 'Bank');
  await page.getByTestId('interruption-modal-submit').click();
  await expect(pauseCard(page, 'Bank')).toBeVisible();
  await enterAbsence(page, 'Half a thought');
  await phone.kill();

  page = await phone.start('online');
  await expect(bar(page)).toContainText('Store - since');
  await expect(pauseCard(page, 'Bank')).toBeVisible();
  server.world.answers.set('Break', []);
  await bar(page).click();
  await yes(page).click();
  await expect(bar(page)).toBeHidden();
  const absences = () =>
    server.world.records.all('Interruption').map(({ Text, State }) => `${Text} ${State}`);
  await expect.poll(absences).toEqual(expect.arrayContaining(['Collect spare parts 6', 'Bank 2']));
  expect(absences().join()).not.toContain('Half a thought');
});

test('a break that nobody has planned closes the calls, too', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openBreakMenu(page);
  await page.getByRole('button', { name: 'Traffic jam' }).click();
  await expect(bar(page)).toContainText('Traffic jam since');
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  await expect(button(page, 'Set off')).toHaveAttribute('disabled', '');
});

test('absences that were entered without network reach the office and get its numbers', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await page.context().route('**/QVS/WS/Break', (route) => route.abort());
  for (const note of ['Bank', '<b>Post</b>']) {
    await enterAbsence(page, note);
    await page.getByTestId('interruption-modal-submit').click();
    await expect(pauseCard(page, note)).toBeVisible();
  }
  await page.context().unroute('**/QVS/WS/Break');
  await page.evaluate(() => dispatchEvent(new Event('online')));
  const notes = () => server.world.records.all('Interruption').map(({ Text }) => Text);
  await expect.poll(notes).toEqual(expect.arrayContaining(['Bank', '<b>Post</b>']));
  await expect(pauseCard(page, 'Bank')).toHaveCount(1);
});
