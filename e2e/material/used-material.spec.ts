import type { Locator, Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { button, openCall, openStep, press, startWork } from '../running-line/working-day';
import { loseNetwork } from '../technician';
import { expect, test } from '../trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

/** From the start of the day to the material of the first call. */
async function goToMaterial(page: Page, application: string, server: StandInServer): Promise<void> {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  for (const title of ['Services', 'Photos and documents']) await leave(page, title);
  await expect(button(page, 'Material')).toBeVisible();
}

const leave = (page: Page, title: string) =>
  openStep(page, title).locator('oxel-button').filter({ hasText: 'Next' }).click();

const row = (page: Page | Locator, name: string) =>
  page.locator('oxel-material-item:visible').filter({ hasText: name });

async function use(page: Page, name: string, amount: string): Promise<void> {
  await press(page, 'Material');
  const picker = page.locator('oxel-material-master-modal');
  await picker.locator('oxel-searchbar input').fill(name.toLowerCase());
  await expect(row(picker, 'Press fitting')).toHaveCount(0);
  const field = row(picker, name).locator('oxel-amount input');
  await field.fill(amount);
  await field.press('Enter');
  // By key: a tap on what lies below would pass for the second of a double tap.
  await picker.getByRole('button', { name: 'OK' }).press('Enter');
  await expect(picker).toHaveCount(0);
}

/** Amount and kind of stock of each booking that the server got. */
function bookings({ world }: StandInServer): string[] {
  return world.received.all
    .filter(({ service }) => service === 'MobileMaterialBooking')
    .map(({ body }) => {
      const [, amount, from] = /<Quantity>([\d.]+)<.*<Stocklocation_from_type>(\d)</s.exec(body)!;
      return `${amount} from ${from}`;
    });
}

test('material used on a call comes from the van first, and the server gets it once', async ({
  page,
  application,
  server,
}) => {
  await goToMaterial(page, application, server);
  await use(page, 'Cable', '5');
  await use(page, 'M-503', '2,3');
  await expect(row(page, 'Cable')).toContainText('Amount: 5 m');
  await expect(row(page, 'M-503')).toContainText('Amount: 2.3 m');
  // Held sideways, the buttons share a line, or they leave no room for the rows.
  await page.setViewportSize({ width: 740, height: 360 });
  const buttons = openStep(page, 'Material').locator('oxel-button');
  const placeOf = async (name: string) => (await buttons.filter({ hasText: name }).boundingBox())?.y;
  await expect.poll(async () => (await placeOf('Order')) === (await placeOf('Next'))).toBe(true);
  await leave(page, 'Material');
  await expect.poll(() => bookings(server)).toEqual(['3 from 1', '2 from 0', '1.1 from 1', '1.2 from 0']);
});

test('material that is missing on a call is ordered for it', async ({ page, application, server }) => {
  await goToMaterial(page, application, server);
  await press(page, 'Order');
  await row(page, 'Circulation pump').locator('ion-checkbox').click();
  await press(page, 'Actions');
  await page.locator('ion-action-sheet').getByText('For this call').click();
  await page.locator('oxel-material-new-order-modal oxel-amount button').last().click();
  await press(page, 'New order');
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByRole('button', { name: 'No' }).click();
  const lastOrder = () => server.world.records.all('MaterialOrder').at(-1);
  await expect
    .poll(lastOrder)
    .toMatchObject({ MaterialMasterNr: 502, Quantity: 1, ToType: 3, TaskID: 'C-17' });
  await page.getByTestId('materialOrderContinueButton').click();
  await leave(page, 'Material');
  await expect(button(page, 'OK')).toBeVisible();
});

test('material booked in the cellar waits for the network, also over a restart, and a refusal is told', async ({
  page,
  context,
  application,
  server,
}) => {
  await goToMaterial(page, application, server);
  await use(page, 'Cable', '5');
  await loseNetwork(page);
  await leave(page, 'Material');
  // It can't be changed any more, and nothing has left.
  await expect(row(page, 'Cable').locator('oxel-amount input')).toHaveCount(0);
  expect(bookings(server)).toEqual([]);
  await page.close();

  server.world.answers.set('MobileMaterialBooking', [{ result: 22 }]);
  await context.setOffline(false);
  const restarted = await context.newPage();
  await restarted.goto(application);
  await expect(restarted.locator('ion-alert')).toContainText(
    'The booking for material "Cable" with amount 3 failed with error: Not enough material',
  );
  await expect.poll(() => bookings(server)).toEqual(['3 from 1', '2 from 0']);
  expect(server.world.records.all('MaterialPosting').filter(({ TaskNr }) => TaskNr === 17)).toHaveLength(1);
});

test('material is booked once though the answers are lost, one on its way and one with the application', async ({
  page,
  context,
  application,
  server,
}) => {
  await goToMaterial(page, application, server);
  await use(page, 'Cable', '5');
  // A connection that is cut would not do: browsers send again what they got no answer to.
  const lost = [{ status: 502, applied: true }, { connection: 'silent' as const }];
  server.world.answers.set('MobileMaterialBooking', lost);
  await leave(page, 'Material');
  await expect.poll(() => bookings(server)).toHaveLength(2);
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(application);
  // The server has them, and the next synchronisation shows it.
  const waiting = () => restarted.evaluate(() => JSON.parse(localStorage['app']).requestQueue.requests);
  await expect.poll(waiting).toEqual([]);
  await restarted.locator('#cancelButton').click();
  await press(restarted, 'Next');
  for (const title of ['Services', 'Photos and documents']) await leave(restarted, title);
  await expect(row(restarted, 'Cable')).toContainText('Amount: 5 m');
  await expect(restarted.locator('ion-alert')).toHaveCount(0);
  expect(bookings(server)).toEqual(['3 from 1', '2 from 0']);
});

test('a serial number is booked as it was typed, although a known one begins like it, or ends like its beginning', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.locator('ion-menu').getByText('Material orders').click();
  await page.getByTestId('materialOrderSerialNumbers').click();
  const field = page.getByTestId('serialNumber').locator('input');
  // A dialog that is still opening takes the focus from its fields.
  await expect(page.locator('ion-modal:focus-within')).toBeVisible();
  const pieces = page.locator('oxel-serialized-material-modal li');
  await field.pressSequentially('2001-77');
  await field.press('Enter');
  await expect(pieces).toHaveText(['2001-77']);
  await field.fill('');
  await field.pressSequentially('AC-2002');
  await field.press('Enter');
  await expect(pieces).toHaveText(['2001-77', 'AC-2002']);
});
