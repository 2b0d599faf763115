import { arrivedWork } from './running-line/arrived-work';
import { button, openCall, press, startWork } from './running-line/working-day';
import { openSideLine } from './side-line';
import { expect, test } from './trial';

test('a second tap on an answer does not press what lies below the question', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  const yes = page.getByRole('button', { name: 'Yes' });
  const bar = page.getByTestId('oxel-floating-message');
  await page.locator('oxel-pause-card').getByText('Break:').click();
  await yes.click();
  await bar.click();
  // The end of work lies below it, and asks a question of its own.
  await yes.click({ trial: true });
  await yes.dblclick({ force: true });
  await expect(bar).toBeHidden();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(button(page, 'End of work')).toBeVisible();
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0', 'time stamp 1', 'time stamp 2']);
});

test('a second tap on a button that finishes a step finishes nothing else', async ({
  page,
  application,
  server,
  complaints,
}) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await button(page, 'Set off').dblclick();
  await expect(button(page, 'Arrived')).toBeVisible();
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0', 'call 17 has state 4']);
  expect(complaints).toEqual([]);
});

test('a double tap opens a question and a page once, and confirms an appointment once', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await button(page, 'End of work').dblclick();
  await page.getByRole('button', { name: 'No' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);

  await openCall(page, 'Hallenbad Lindhofen');
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.locator('oxel-side-menu').getByText('Appointment').click();
  await page.getByTestId('openAppointmentsModalButton').locator('visible=true').dblclick();
  const modal = page.locator('ion-modal');
  await modal.getByText('Get appointments...').click();
  await modal.getByText('After Stadtbücherei').first().click();
  await modal
    .locator('oxel-button')
    .filter({ hasText: /^\s*Confirm\s*$/ })
    .dblclick();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(modal).toHaveCount(0);
  expect(server.world.received.all.filter(({ service }) => service === 'CallConfirm')).toHaveLength(1);
});

test('a double tap on the way back from a list asks once, and leaves only that list', async ({
  page,
  application,
  server,
}) => {
  await startWork(page, application, server);
  await openSideLine(page, 'Material');
  await page.locator('oxel-material-item:visible ion-checkbox').first().click();
  await press(page, 'Actions');
  await page.locator('ion-action-sheet').getByText('Retrieve order list').click();
  await page.getByTestId('materialModalBack').dblclick();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
  await expect(page.locator('oxel-material-item:visible ion-checkbox').first()).toBeChecked();
});

test('quick taps on the arrow back go one step each', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  const steps = page.locator('oxel-stepper:visible');
  await expect(steps).toHaveJSProperty('selectedStep', 2);
  for (const step of [1, 0]) {
    await steps.locator('.arrow').first().click();
    await expect(steps).toHaveJSProperty('selectedStep', step);
  }
});
