import { button, details, headline, page as layoutPage, words } from '../../server/demo/workflow/layout';
import { end, screen, service, start, type Step, subProcess } from '../../server/demo/workflow/steps';
import { openStep } from '../running-line/working-day';
import { inEnglish, processOf, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

const screens = ['call-service', 'material-stock', 'object-tree', 'call-appointments', 'attachment-list'];

/** Each screen asks for a note, and the next one shows it. */
function noteScreen(impl: string, index: number): [string, Step] {
  const note = { type: 'customInput', outputId: 'note', config: { label: inEnglish('Note') } };
  const heading = headline(words(inEnglish(`Step ${index}, after "{{Output.note}}"`)));
  const layoutTemplates = layoutPage([heading, details(note)], [button('next', inEnglish('Next'))]);
  return [`Task_${index}`, screen({ name: impl, impl, layoutTemplates }, `Task_${index + 1}`)];
}

const document = workingDay(
  {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Tour'),
    Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'End_Day'),
    End_Day: end(),
  },
  ['Engineer', 'Task', 'TourData', 'Settings', 'SCService', 'SCService2Call', 'Object', 'MaterialPosting'],
  {
    ...processOf('_SubProcess_Tour', 'tour-process', {
      Start_Tour: start('Task_Next'),
      Task_Next: service('select-call', null, 'Task_Call'),
      Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'End_Tour'),
      End_Tour: end(),
    }),
    ...processOf('_SubProcess_Call', 'call-process', {
      Start_Call: start('Task_0'),
      ...Object.fromEntries([...screens, 'confirmation'].map(noteScreen)),
      [`Task_${screens.length + 1}`]: end(),
    }),
  },
);

test('what is typed on any screen reaches the steps after it', async ({ page, application, server }) => {
  serveWorkflow(server, document);
  await logIn(page, application, server);
  let before = '';
  for (const [index, name] of screens.entries()) {
    const step = openStep(page, `Step ${index}, after "${before}"`);
    await step.locator('#note input').fill(name);
    await step.locator('oxel-footer oxel-button').filter({ hasText: 'Next' }).locator('button').click();
    before = name;
  }
  await expect(openStep(page, `Step ${screens.length}, after "${before}"`)).toBeVisible();
});
