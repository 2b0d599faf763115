import { expect, test } from '../running-line/phone';
import { openCall, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';

test('the office learns how much longer a call takes, also after a restart and without network', async ({
  phone,
  application,
  server,
}) => {
  let page = await phone.start('online');
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  await openSideLine(page, 'Call › Remaining time');
  await expect(page.getByTestId('remaining-work-time-duration')).toBeVisible();
  await phone.kill();

  page = await phone.start('online');
  const minutes = page.getByTestId('remaining-work-time-duration');
  await expect(minutes.locator('input')).toHaveValue('60');
  await phone.setOffline(true);
  await expect(page.locator('oxel-remaining-working-time oxel-notification')).toBeVisible();
  await minutes.getByRole('button', { name: '+15' }).click();
  await page.locator('#send-remaining-working-time').click();
  await expect(minutes).toBeHidden();

  await phone.setOffline(false);
  const reports = () =>
    server.world.received.all
      .filter(({ service, answer }) => service === 'MobileSetCallState' && answer?.status === 200)
      .map(({ body }) => ['CallNr', 'State', 'Duration'].map((name) => valueOf(name, body)));
  await expect.poll(reports).toContainEqual(['17', '12', '75']);
  expect(server.world.records.find('Task', 17)?.Status).toBe(5);
});

function valueOf(name: string, body: string): string | undefined {
  return new RegExp(`<${name}>(.*?)<`).exec(body)?.[1];
}
