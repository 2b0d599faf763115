import { openCall, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

test('the office learns how much longer a call takes, also when there was no network', async ({
  page,
  context,
  application,
  server,
}) => {
  server.world.reset();
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  await openSideLine(page, 'Call › Remaining time');
  const minutes = page.getByTestId('remaining-work-time-duration');
  await expect(minutes.locator('input')).toHaveValue('60');
  await context.setOffline(true);
  await expect(page.locator('oxel-remaining-working-time oxel-notification')).toBeVisible();
  await minutes.getByRole('button', { name: '+15' }).click();
  await page.locator('#send-remaining-working-time').click();
  await expect(minutes).toBeHidden();

  await context.setOffline(false);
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
