import { test as phoneTest } from '../running-line/phone';
import { startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

test('an alarm can be stopped, and one that could not be sent says so', async ({
  page,
  application,
  server,
}) => {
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

phoneTest(
  'an alarm can be called anew when the application ended during the countdown',
  async ({ phone, application, server }) => {
    let page = await phone.start('online');
    await startWork(page, application, server);
    await openSideLine(page, 'Emergency');
    const callAlarm = async () => {
      await page.getByTestId('emergencyTimerImmediateAlarm').click();
      await expect(page.locator('oxel-countdown-dialog')).toBeVisible();
    };
    await callAlarm();
    await phone.kill();
    page = await phone.start('online');
    await callAlarm();
  },
);
