import { arrivedWork } from './arrived-work';
import { expect, test } from './phone';
import { button, callCard, finishReports, leaveSite, openCall, press, startWork } from './working-day';

test('a server that never answers holds up no screen, and only the report it kept silent about comes twice', async ({
  phone,
  application,
  server,
}) => {
  const { world } = server;
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0']);

  // It does what the report says, only the technician's phone never hears of it.
  world.answers.set('MobileSetCallState', [{ connection: 'silent' }]);
  await press(page, 'Set off', 'Arrived');
  await leaveSite(page);
  await press(page, 'OK', 'OK', 'OK');
  await finishReports(page);
  await press(page, 'Done', 'Next call');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toContainText('Completed');
  const reports = () => world.received.all.filter(({ service }) => service === 'MobileSetCallState');
  await phone.kill();

  page = await phone.start('online');
  await expect(button(page, 'End of work')).toBeVisible();
  await expect
    .poll(() => arrivedWork(server))
    .toEqual(['time stamp 0', 'call 17 has state 4', 'call 17 has state 5', 'call 17 has state 6']);
  const [first] = reports();
  expect(reports().map(({ repeats }) => repeats)).toEqual([undefined, first.nr, undefined, undefined]);
});
