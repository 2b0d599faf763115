import { laidOutText } from '../technician';
import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { callCard, fact, field, finishReports, leaveSite, openCall, press, startWork } from './working-day';

test('the calls of the day: every state and every changed field reaches the server, in order', async ({
  page,
  application,
  server,
  complaints,
  foreignRequests,
}) => {
  await startWork(page, application, server);

  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  const comment = 'Dichtung <b>"42 € & Öl"</b>\nnächstes Mal: Lager';
  await field(page, 'FloorNumber').fill('-2');
  await field(page, 'EquipmentNr').fill('WP-7 0148 23');
  await field(page, 'Comment').fill(comment);
  await leaveSite(page);
  for (const round of [1, 2, 3]) {
    await expect(laidOutText(page, `Check ${round} of 3`)).toBeVisible();
    await press(page, 'OK');
  }
  await finishReports(page);
  await expect(fact(page, 'Comment')).toContainText('<b>"42 € & Öl"</b>');
  await press(page, 'Done', 'Next call');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toContainText('Completed');

  await openCall(page, 'Feuerwache 2');
  await press(page, 'Set off', 'Arrived');
  await expect(field(page, 'Comment')).toHaveValue('');
  await leaveSite(page);
  await press(page, 'OK', 'OK', 'OK');
  await finishReports(page);
  await press(page, 'Done', 'Next call');
  await press(page, 'End of work');
  await page.getByRole('button', { name: 'Yes' }).click();

  await expect
    .poll(() => arrivedWork(server))
    .toEqual([
      'time stamp 0',
      'call 17 has state 4',
      'call 17 has state 5',
      `Task 17 has ${JSON.stringify({ FloorNumber: -2, EquipmentNr: 'WP-7 0148 23', Comment: comment })}`,
      'call 17 has state 6',
      'call 18 has state 4',
      'call 18 has state 5',
      'call 18 has state 6',
      'time stamp 5',
    ]);
  const call = server.world.records.all('Task').find(({ Nr }) => Nr === 17);
  expect(call).toMatchObject({
    Status: 6,
    FloorNumber: -2,
    EquipmentNr: 'WP-7 0148 23',
    Comment: comment,
  });

  // Sent in full: nothing of it is lost with another server.
  await page.evaluate((link) => (location.hash = btoa(link)), 'appsettings?Server=example.org');
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('https://example.org');
  await expect(question).not.toContainText('Unsubmitted changes');
  expect(complaints).toEqual([]);
  expect(foreignRequests.filter((url) => !url.startsWith(server.url))).toEqual([]);
});
