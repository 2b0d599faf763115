import { expect, test } from '../trial';
import { messages } from './arrived-work';
import { callCard, startWork } from './working-day';

test('a device that the server has locked shows no customers until it is let in again, also after a restart', async ({
  page,
  application,
  server,
}) => {
  await page.clock.install();
  await startWork(page, application, server);
  const alert = page.locator('ion-alert').filter({ hasText: 'Device ID' });
  const ok = alert.getByRole('button', { name: 'OK' });
  const minute = async () => {
    const earlier = messages(server).length;
    await page.clock.runFor('01:00');
    await expect.poll(() => messages(server).length).toBeGreaterThan(earlier);
  };

  server.world.answers.set('MobileData', [{ times: 1000, status: 403 }]);
  await minute();
  await ok.click();
  await expect(alert).toHaveCount(0);
  for (let refusals = 1; refusals < 10; refusals++) await minute();
  await expect(alert).toBeVisible();
  await expect(ok).toHaveCount(0);
  await expect(alert).toHaveCSS('--backdrop-opacity', '1');

  await page.reload();
  await expect(alert).toBeVisible();
  await expect(ok).toHaveCount(0);
  server.world.answers.set('MobileData', []);
  await minute();
  await expect(alert).toHaveCount(0);
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
});
