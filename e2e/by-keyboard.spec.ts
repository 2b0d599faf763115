import { button, callCard, leaveStep, startWork } from './running-line/working-day';
import { expect, test } from './trial';

test('who works by keyboard stands in each new screen, and is back where he was behind a dialog', async ({
  page,
  application,
  server,
}) => {
  server.world.reset();
  await startWork(page, application, server);
  await callCard(page, 'Hallenbad Lindhofen').getByRole('button').press('Space');
  for (const name of ['Set off', 'Arrived', 'Next']) {
    await button(page, name).press('Enter');
    await expect(page.locator('.step:not([inert]) oxel-activity-loader')).toBeFocused();
  }

  await button(page, 'Service catalog').press('Enter');
  await expect(page.locator('ion-modal:focus-within')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(button(page, 'Service catalog')).toBeFocused();

  await leaveStep(page, 'Services');
  await page.getByTestId('attachmentListOpenMenu').press('Enter');
  await expect(page.getByRole('button', { name: 'Close' })).toBeFocused();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Take picture' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('attachmentListOpenMenu')).toBeFocused();
});
