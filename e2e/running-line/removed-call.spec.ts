import { arrivedWork } from './arrived-work';
import { expect, test } from './phone';
import { button, callCard, openCall, press, startWork } from './working-day';

test('a call that was taken away is told once more when the application ended before the message was read', async ({
  phone,
  application,
  server,
}) => {
  const { world } = server;
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0']);

  // The server refuses the report, and the synchronisation behind it takes the call away.
  world.records.change('Task', 17, { TourNr: 10, TourEngineerNr: 6 });
  await press(page, 'Set off');
  const message = () => page.getByRole('alertdialog').filter({ hasText: 'active call removed' });
  await expect(message()).toBeVisible();
  await phone.kill();

  page = await phone.start('offline');
  await message().getByRole('button', { name: 'OK' }).click();
  await expect(callCard(page, 'Feuerwache 2')).toBeVisible();
  await expect(button(page, 'Arrived')).toHaveCount(0);
});
