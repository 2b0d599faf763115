import { startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

test('an alarm can be stopped, and one that could not be sent says so', async ({
  page,
  application,
  server,
}) => {
  server.world.reset();
  await page.clock.install();
  await startWork(page, application, server);
  await openSideLine(page, 'Emergency');
  const alarm = page.getByTestId('emergencyTimerImmediateAlarm');
  const countdown = page.locator('oxel-countdown-dialog');
  await alarm.click();
  await countdown.getByText('Do not send').click();
  await expect(countdown).toBeHidden();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);

  await alarm.click();
  await expect(countdown).toBeVisible();
  await page.clock.runFor('00:16');
  await expect(page.getByRole('alertdialog')).toContainText('not successful');
});
