import type { Page } from '@playwright/test';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import { button, callCard, openCall, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

const title = (page: Page) => page.locator('oxel-process-header oxel-title');

test('a call whose turn has not come may be looked at, not worked on', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await callCard(page, 'Feuerwache 2').getByText('Feuerwache 2').click();
  await expect(title(page)).toHaveText('C-18');
  await expect(button(page, 'Set off')).toHaveAttribute('disabled', '');

  await page.locator('#cancelButton').click();
  await openCall(page, 'Hallenbad Lindhofen');
  await expect(title(page)).toHaveText('C-17');
  await expect(button(page, 'Set off')).not.toHaveAttribute('disabled');
});

test('the plate of a related call leads there', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await expect(callCard(page, 'Wasserwerk Lindetal')).not.toBeInViewport();
  await callCard(page, 'Feuerwache 2').getByRole('button', { name: 'C-21' }).click();
  await expect(callCard(page, 'Wasserwerk Lindetal')).toBeInViewport({ ratio: 0.7 });
});

test('a call is opened out of the one that carries it', async ({ page, application, server }) => {
  server.world.records.change('Task', 18, { CarrierTaskNr: 17 });
  await startWork(page, application, server);
  await page.getByText('Calls in container').click();
  await page.locator('oxel-call-list-container-item-child').getByText('Feuerwache 2').click();
  await expect(title(page)).toHaveText('C-18');
  await expect(button(page, 'Set off')).not.toHaveAttribute('disabled');
});

test('sixty calls are drawn as the technician comes to them', async ({ page, application, server }) => {
  const { records } = server.world;
  const [model] = records.all('Task').filter(({ Nr }) => Nr === 17);
  for (let place = 10; place < 70; place++) {
    const TourArrival = toLocalIsoSeconds(new Date(new Date().setHours(8, place * 8, 0)));
    const own = { Nr: 200 + place, Name: `House ${place}`, TourSequence: place, TourArrival };
    records.create('Task', 200 + place, { ...model, ...own });
  }
  await startWork(page, application, server);
  const cards = page.locator('oxel-call-card');
  await expect(cards.nth(4)).toBeAttached();
  expect(await cards.count()).toBeLessThan(20);

  const last = page.locator('[id="269"]');
  await expect(async () => {
    await page.getByTestId('call-list').evaluate((list) => list.scrollBy(0, 1000));
    await expect(last).toBeInViewport({ timeout: 50 });
  }).toPass({ intervals: [50] });
});

test('a long day opens at the next call, also after a restart and behind each call', async ({
  page,
  application,
  server,
}) => {
  const { records } = server.world;
  const done = records.find('Task', 20)!;
  for (let Nr = 200; Nr < 230; Nr++) records.create('Task', Nr, { ...done, Nr });
  await startWork(page, application, server);
  const next = callCard(page, 'Hallenbad Lindhofen');
  await expect(next).toBeInViewport({ ratio: 0.99 });
  await page.reload();
  await expect(next).toBeInViewport({ ratio: 0.99 });

  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Customer absent');
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await press(page, 'Next call');
  await expect(callCard(page, 'Feuerwache 2')).toBeInViewport({ ratio: 0.99 });
});

test('each line of work keeps its own place in its own list', async ({ page, application, server }) => {
  const list = page.getByTestId('call-list').locator('visible=true');
  const place = () => list.evaluate(({ scrollTop }) => scrollTop);
  const scrollTo = (top: number) => list.evaluate((area, top) => area.scrollTo({ top }), top);

  await startWork(page, application, server);
  await expect(async () => {
    await scrollTo(300);
    expect(await place()).toBe(300);
  }).toPass();
  await openSideLine(page, 'Coming days');
  await expect(button(page, 'Close')).toBeVisible();
  expect(await place()).toBe(0);
  await openSideLine(page, 'Route');
  await expect(button(page, 'End of work')).toBeVisible();
  expect(await place()).toBe(300);
});

test('a state that the server refuses leads back to the tour', async ({ page, application, server }) => {
  const otherEngineer = 11101;
  server.world.answers.set('MobileSetCallState', [{ result: otherEngineer }]);
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off');
  await expect(page.getByRole('alertdialog')).toContainText('scheduled for different');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(button(page, 'End of work')).toBeVisible();
});
