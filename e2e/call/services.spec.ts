import { openCall, openStep, press, startWork } from '../running-line/working-day';
import { expect, test } from '../trial';

const messages = (
  name: string,
  server: { world: { received: { all: readonly { service: string; body: string }[] } } },
) => server.world.received.all.filter(({ service }) => service === name).map(({ body }) => body);

test('services are chosen, timed and reported; a running timer keeps the technician on the call', async ({
  page,
  application,
  server,
  complaints,
}) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  const services = openStep(page, 'Services');
  const next = services.locator('oxel-button').filter({ hasText: 'Next' });
  const row = (name: string) => page.locator('oxel-service-row:visible').filter({ hasText: name });

  await services.getByTestId('open-service-catalog-button').click();
  await page.locator('ion-modal oxel-grouped-list .area').evaluate((list) => list.scrollTo(0, 10_000));
  await expect(page.locator('ion-modal oxel-service-row').filter({ hasText: 'Trial run' })).toBeInViewport();
  await page.locator('ion-modal oxel-searchbar input').fill('trial');
  await row('Trial run under load').getByRole('button', { name: '+1' }).click();
  await expect(row('Trial run under load').locator('input')).toHaveValue('1');
  await page.locator('ion-modal').getByText('OK').click();

  await row('Trial run under load').locator('.time').click();
  await page.getByText('Start timer').click();
  await expect(row('Trial run under load')).toContainText('Timer active');
  await expect(next).toHaveAttribute('disabled');
  await expect(page.getByText(/Duration: [1-9]/)).toBeVisible();
  await page.getByText('Duration:').click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(next).not.toHaveAttribute('disabled');

  await row('Change filter').getByRole('button', { name: '+1' }).click();
  await next.click();
  await expect.poll(() => messages('MobileRegisterService', server)).toHaveLength(5);
  const reported = messages('MobileRegisterService', server).map((body) =>
    ['ServiceID', 'Amount', 'Duration'].map((field) => new RegExp(`<${field}>(.*?)<`).exec(body)?.[1]),
  );
  expect(reported[0]).toEqual(['L-1', '3', undefined]);
  expect(reported[4]).toEqual(['P-20', '1', expect.stringMatching(/^[1-9]/)]);
  expect(complaints).toEqual([]);
});
