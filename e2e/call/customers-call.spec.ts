import { expect, test } from '../running-line/phone';
import { button, fact, startWork } from '../running-line/working-day';

test('an earlier call of a customer is there again when the application ended in it', async ({
  phone,
  application,
  server,
}) => {
  server.world.reset();
  let page = await phone.start('online');
  await startWork(page, application, server);
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByRole('button', { name: 'Customers' }).click();
  await page.getByTestId('customer-list-name').filter({ hasText: 'Hallenbad' }).click();
  await button(page, 'Earlier calls').click();
  await page.locator('.history').getByText('Delivery').locator('visible=true').first().click();
  await expect(fact(page, 'Phone')).toContainText('05999 20 41 70');
  await phone.kill();

  page = await phone.start('online');
  await expect(fact(page, 'Phone')).toContainText('05999 20 41 70');
});
