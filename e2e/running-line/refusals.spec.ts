import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { callCard, fact, field, openCall, press, startWork } from './working-day';

test.beforeEach(async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0']);
});

test('a call that went to another engineer is told, and the day goes on', async ({ page, server }) => {
  const scheduledForAnother = 11101;
  server.world.records.change('Task', 17, { TourNr: 10, TourEngineerNr: 6 });
  server.world.answers.set('MobileSetCallState', [{ result: scheduledForAnother }]);
  await press(page, 'Set off');
  for (const message of ['active call removed', 'Call scheduled for different engineer']) {
    const dialog = page.getByRole('alertdialog').filter({ hasText: message });
    // Without a finger: a tap as quick as this one passes for the second of a double tap.
    await dialog.getByRole('button', { name: 'OK' }).dispatchEvent('click');
  }

  await openCall(page, 'Feuerwache 2');
  await press(page, 'Set off');
  await expect.poll(() => arrivedWork(server).at(-1)).toBe('call 18 has state 4');
  await expect(page.locator('oxel-request-indicator > *')).toHaveCount(0);
});

test('a call that the server wants left as it is holds up no other', async ({ page, server }) => {
  const earlierDayIsOpen = 11107;
  server.world.answers.set('MobileSetCallState', [{ result: earlierDayIsOpen, times: 2 }]);
  await press(page, 'Set off');
  await expect(page.getByRole('alertdialog')).toContainText('The call is part of a multi-days construct.');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(callCard(page, 'Hallenbad Lindhofen')).toContainText('Confirmed');
  await expect(page.locator('oxel-request-indicator > *')).toHaveCount(0);
});

test('a state that has not arrived outlasts a synchronisation that knows less', async ({ page, server }) => {
  const { answers, records } = server.world;
  await press(page, 'Set off');
  await expect.poll(() => arrivedWork(server).at(-1)).toBe('call 17 has state 4');

  answers.set('MobileSetCallState', [{ status: 503, times: 1000 }]);
  await press(page, 'Arrived');
  records.change('Task', 17, { Status: 2, Comment: 'Ring twice' });
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('requestQueueSync').click();
  await expect(field(page, 'Comment')).toHaveValue('Ring twice');
  await expect(fact(page, 'Call status')).toContainText('Arrival');

  answers.set('MobileSetCallState', []);
  // By key: a tap as quick as this one passes for the second of a double tap.
  await page.getByTestId('requestQueueSync').press('Enter');
  await expect.poll(() => records.all('Task').find(({ Nr }) => Nr === 17)?.['Status']).toBe(5);
});
