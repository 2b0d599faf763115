import type { Page } from '@playwright/test';
import { end, service, start } from '../server/demo/workflow/steps';
import { serveWorkflow, textScreen, workingDay } from './serve-workflow';
import { laidOutText, logIn } from './technician';
import { expect, test } from './trial';

/** Four reports, a last look, and then the screen that waits for them. */
const sendingDay = workingDay({
  Start_Day: start('Task_Work'),
  Task_Work: textScreen('Good morning', 'End of work', 'Report_1'),
  Report_1: service('confirm-notification', null, 'Report_2'),
  Report_2: service('confirm-notification', null, 'Report_3'),
  Report_3: service('confirm-notification', null, 'Report_4'),
  Report_4: service('confirm-notification', null, 'Task_Look'),
  Task_Look: textScreen('Four reports', 'Send', 'Task_Send'),
  Task_Send: textScreen('Sending your data', 'Finish', 'End_Day', 'process-requests'),
  End_Day: end(),
});

/** Notes what the bar shows and whether the screen is kept on, from the start of the page. */
async function watchSending(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const seen = Object.assign(window, { bars: [] as number[], locks: 0 });
    const request = async () => {
      seen.locks++;
      return { release: async () => void seen.locks-- };
    };
    Object.defineProperty(navigator, 'wakeLock', { value: { request } });
    setInterval(() => {
      const bar = document.querySelector<HTMLElement & { value: number }>(
        'oxel-process-requests oxel-progress-bar',
      );
      if (bar && seen.bars.at(-1) !== bar.value) seen.bars.push(bar.value);
    }, 20);
  });
}

const seen = <Name extends 'bars' | 'locks'>(page: Page, name: Name) =>
  page.evaluate((name) => (window as unknown as { bars: number[]; locks: number })[name], name);

test('what is left is sent before the day ends, on a screen that stays on', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, sendingDay);
  await watchSending(page);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  server.world.answers.set('ConfirmNotification', [{ connection: 'cut', times: 1000 }]);
  await page.getByText('End of work').click();
  await expect(laidOutText(page, 'Four reports')).toBeVisible();
  await page.getByTestId('rootProcessMenuButton').click();
  await expect(page.locator('oxel-side-menu oxel-request-queue-counter oxel-badge')).toHaveText('4');
  await page.locator('oxel-side-menu').getByText('Working day').click();
  await page.getByText('Send', { exact: true }).click();

  const finish = page.locator('oxel-process-requests oxel-button').filter({ hasText: 'Finish' });
  await expect(finish).toHaveAttribute('disabled');
  await expect.poll(() => seen(page, 'locks')).toBe(1);
  server.world.answers.set('ConfirmNotification', [{ delay: 500, times: 4 }]);
  await page.locator('oxel-process-requests oxel-request-queue-counter').click();
  await expect(finish).not.toHaveAttribute('disabled');
  await expect.poll(() => seen(page, 'bars')).toEqual([0, 0.25, 0.5, 0.75, 1]);
  await expect.poll(() => seen(page, 'locks')).toBe(0);
  await finish.click();
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

test('the page without a process opens the side menu, each time', async ({ page, application, server }) => {
  serveWorkflow(server, sendingDay);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  const menu = page.locator('oxel-side-menu');
  for (let visits = 1; visits <= 2; visits++) {
    await page.evaluate(() => (location.hash = '#/no-process'));
    await expect(page.locator('oxel-no-process p')).toHaveText('No process active');
    await expect(menu).toBeVisible();
    await menu.getByText('Working day').click();
    await expect(laidOutText(page, 'Good morning')).toBeVisible();
    await expect(menu).toBeHidden();
  }
});
