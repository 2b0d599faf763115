import { end, service, start } from '../../server/demo/workflow/steps';
import { serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { button, press } from './working-day';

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

test('what an older server has no service for holds up neither the day nor the logout', async ({
  page,
  application,
  server,
}) => {
  server.world.reset();
  serveWorkflow(server, day);
  server.world.answers.set('ConfirmNotification', [{ status: 404, times: 1000 }]);
  await page.clock.install();
  await logIn(page, application, server);
  await press(page, 'Read', 'Take a break');
  await expect(button(page, 'Finish')).toBeDisabled();
  expect(arrivedWork(server)).toEqual([]);

  for (let minute = 1; minute <= 5; minute++) await page.clock.runFor('01:00');
  // Once or twice: this clock may run ahead of the server's answer.
  await expect.poll(() => [...new Set(arrivedWork(server))]).toEqual(['time stamp 1']);
  await press(page, 'Finish');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  const question = page
    .getByRole('alertdialog')
    .filter({ hasText: 'Unsubmitted changes will be discarded.' });
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByTestId('loginButton')).toBeVisible();
});
