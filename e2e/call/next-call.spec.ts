import { button, headline, input, page as layoutPage, words } from '../../server/demo/workflow/layout';
import { choice, compare, end, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

/** One open call after the other, without a list to choose from; a workflow can tell when a break is due before it. */
function callAfterCall(): object {
  const comment = input('Task', 'Comment', inEnglish('Comment'));
  const tour = processOf('_SubProcess_Tour', 'tour-process', {
    Start_Tour: start('Task_Next'),
    Task_Next: service('select-call', null, 'Gateway_Next'),
    Gateway_Next: choice(compare('Output', 'Type', '==', 'break'), 'Task_Break', 'Task_Call'),
    Task_Break: textScreen('Have a break', 'Go on', 'Task_Call'),
    Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'End_Tour'),
    End_Tour: end(),
  });
  const call = processOf('_SubProcess_Call', 'call-process', {
    Start_Call: start('Task_Comment'),
    Task_Comment: screen(
      {
        name: 'Comment',
        layoutTemplates: layoutPage(
          [headline(words(inEnglish('Call {{Task.Id}}')), comment)],
          [button('next', inEnglish('Next'))],
        ),
      },
      'End_Call',
    ),
    End_Call: end(),
  });
  return workingDay(
    {
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Task_Tour'),
      Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'End_Day'),
      End_Day: end(),
    },
    ['Engineer', 'Task', 'TourData', 'Settings', 'Interruption'],
    { ...tour, ...call },
  );
}

test('the next open call is worked on, though a break comes first and another call is done', async ({
  page,
  application,
  server,
}) => {
  const { records } = server.world;
  records.change('Task', 17, { Status: 6, Comment: 'All done' });
  records.change('TourData', 7, { Break1: 8 * 60 });
  serveWorkflow(server, callAfterCall());
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Have a break')).toBeVisible();
  await page.getByRole('button', { name: 'Go on' }).click();
  await expect(laidOutText(page, 'Call C-18')).toBeVisible();
  await page.getByLabel('Comment').fill('Ring twice');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('requestQueueSync').click();
  await expect.poll(() => records.find('Task', 18)?.['Comment']).toBe('Ring twice');
  expect(records.find('Task', 17)?.['Comment']).toBe('All done');
});
