import type { Locator, Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { button, openCall, openStep, press, startWork } from '../running-line/working-day';
import { expect, test } from '../trial';

/** From the start of the day to the material of the first call. */
async function goToMaterial(page: Page, application: string, server: StandInServer): Promise<void> {
  server.world.reset();
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  for (const title of ['Services', 'Photos and documents'])
    await openStep(page, title).locator('oxel-button').filter({ hasText: 'Next' }).click();
  await expect(button(page, 'Material')).toBeVisible();
}

const row = (page: Page | Locator, name: string) =>
  page.locator('oxel-material-item:visible').filter({ hasText: name });

async function enterAmount(inRow: Locator, amount: string): Promise<void> {
  const field = inRow.locator('oxel-amount input');
  await field.fill(amount);
  await field.press('Enter');
}

function bookings({ world }: StandInServer): string[] {
  return world.received.all
    .filter(({ service }) => service === 'MobileMaterialBooking')
    .map(({ body }) => {
      const [, quantity] = /<Quantity>(.*?)</.exec(body)!;
      const [, from] = /_from_type>(.*?)</.exec(body)!;
      return `${quantity} from ${from}`;
    });
}

test('material used on a call comes from the van first, and is booked once', async ({
  page,
  application,
  server,
}) => {
  await goToMaterial(page, application, server);
  await press(page, 'Material');
  const picker = page.locator('oxel-material-master-modal');
  await picker.locator('oxel-searchbar input').fill('cable');
  await expect(row(picker, 'Press fitting')).toHaveCount(0);
  await enterAmount(row(picker, 'Cable'), '5');
  await picker.locator('oxel-searchbar input').fill('m-503');
  await enterAmount(row(picker, 'M-503'), '2,3');
  await press(page, 'OK');

  await expect(row(page, 'Cable')).toContainText('Amount: 5 m');
  await expect(row(page, 'M-503')).toContainText('Amount: 2.3 m');
  await page
    .getByTestId('bookedMaterial')
    .locator('xpath=ancestor::oxel-user-task-layout')
    .getByText('Next')
    .click();
  await expect.poll(() => bookings(server)).toEqual(['3 from 1', '2 from 0', '1.1 from 1', '1.2 from 0']);
});
