import { end, service, start } from '../../server/demo/workflow/steps';
import { serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { button, field, openCall, press, startWork } from './working-day';

const breakStart = 1;

const day = workingDay({
  Start_Day: start('Task_SelectTour'),
  Task_SelectTour: service('select-tour', null, 'Task_News'),
  Task_News: textScreen('Good morning', 'Read', 'Report_News'),
  Report_News: service('confirm-notification', null, 'Task_Work'),
  Task_Work: textScreen('Work', 'Take a break', 'Report_Break'),
  Report_Break: service('send-timestamp', { Type: breakStart }, 'Task_Send'),
  Task_Send: textScreen('Sending your data', 'Finish', 'End_Day', 'process-requests'),
  End_Day: end(),
});

test('what nobody has entered, and an older server has no service for, holds up nothing', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, day);
  server.world.answers.set('ConfirmNotification', [{ status: 404, times: 1000 }]);
  await logIn(page, application, server);
  await press(page, 'Read', 'Take a break');
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 1']);
  await press(page, 'Finish');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  await expect(page.getByTestId('loginButton')).toBeVisible();
});

test('a value that the server stumbles over holds up nothing else for long, and a logout names its call', async ({
  page,
  application,
  server,
}) => {
  await page.clock.install();
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  const odd = { status: 500, times: 1000, containing: 'Seal replaced' };
  server.world.answers.set('MobileData', [odd]);
  await field(page, 'Comment').fill('Seal replaced');
  await press(page, 'Customer absent');
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(button(page, 'Set off')).toBeHidden();
  await expect.poll(() => arrivedWork(server).at(-1)).toBe('call 17 has state 5');

  const waitAMinute = async () => {
    await page.clock.runFor('01:00');
    return arrivedWork(server).at(-1);
  };
  await expect.poll(waitAMinute).toMatch(/call 17 has state (?!5)/);

  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  const question = page
    .getByRole('alertdialog')
    .filter({ hasText: 'Unsubmitted changes will be discarded.' });
  await expect(question).toContainText(String(server.world.records.find('Task', 17)!.Id));
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByTestId('loginButton')).toBeVisible();
});
