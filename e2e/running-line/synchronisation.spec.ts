import { expect, test } from '../trial';
import { messages } from './arrived-work';
import { field, openCall, press, startWork } from './working-day';

test('a changed field goes ahead of the report behind it; then there is silence until the next minute', async ({
  page,
  application,
  server,
}) => {
  await page.clock.install();
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  await field(page, 'Comment').fill('Seal replaced');
  await press(page, 'Customer absent');
  const yes = page.getByRole('button', { name: 'Yes' });
  await expect(yes).toBeVisible();
  await expect.poll(() => messages(server).slice(-2)).toEqual(['MobileSetCallState 3', 'MobileData']);
  const earlier = messages(server).length;

  await yes.click();
  const later = () => messages(server).slice(earlier);
  const exchange = ['MobileData 4', 'MobileSetCallState 4', 'MobileData'];
  await expect.poll(later).toEqual(exchange);
  await page.clock.runFor('00:30');
  expect(later()).toEqual(exchange);
  await page.clock.runFor('00:30');
  await expect.poll(later).toEqual([...exchange, 'MobileData']);
});
