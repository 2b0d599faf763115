import { addDays, startOfToday } from 'date-fns';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import { openCall, startWork } from '../running-line/working-day';
import { expect, test } from '../trial';

test('the next appointment is found together with the customer', async ({ page, application, server }) => {
  const DateFrom = toLocalIsoSeconds(addDays(startOfToday(), 1));
  server.world.records.change('Task', 17, { DateFrom });
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.locator('oxel-side-menu').getByText('Appointment').click();
  await page.getByTestId('openAppointmentsModalButton').locator('visible=true').click();

  const modal = page.locator('ion-modal');
  const confirm = modal
    .locator('oxel-button')
    .filter({ hasText: /^\s*Confirm\s*$/ })
    .locator('button');
  await expect(confirm).toHaveAttribute('disabled');
  await modal.getByText('Get appointments...').click();
  await expect(modal.locator('.header')).toHaveCount(2);
  await expect(modal.locator('ion-item')).toHaveCount(4);

  server.world.answers.set('CallConfirm', [{ fields: { Result: 3, Info: '<b>taken</b>' } }]);
  await modal.getByText('After Stadtbücherei').first().click();
  await confirm.click();
  const told = page.locator('ion-alert').last();
  await expect(told).toContainText('Info: <b>taken</b>.');
  await told.getByRole('button', { name: 'OK' }).click();
  await expect(told).toHaveCount(0);
  await confirm.click();
  await expect(told).toContainText('Appointment confirmed successfully for date');
  await told.getByRole('button', { name: 'OK' }).click();
  await expect(modal).toHaveCount(0);
});
