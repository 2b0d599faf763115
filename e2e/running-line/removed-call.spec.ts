import { arrivedWork } from './arrived-work';
import { expect, test } from './phone';
import { button, callCard, openCall, press, startWork } from './working-day';

test('a call that was taken away is told once more when the application ended before the message was read', async ({
  phone,
  application,
  server,
}) => {
  const { world } = server;
  world.reset();
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off');
  await expect.poll(() => arrivedWork(server)).toContain('call 17 has state 4');

  world.records.change('Task', 17, { TourNr: 10, TourEngineerNr: 6 });
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('requestQueueSync').click();
  const message = 'active call removed';
  await expect(page.getByRole('alertdialog')).toContainText(message);
  await phone.kill();

  page = await phone.start('offline');
  await expect(page.getByRole('alertdialog')).toContainText(message);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(callCard(page, 'Feuerwache 2')).toBeVisible();
  await expect(button(page, 'Arrived')).toHaveCount(0);
});
