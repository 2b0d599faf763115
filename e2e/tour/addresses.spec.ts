import { details, listItem, words } from '../../server/demo/workflow/layout';
import { end, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

/** An address whose named part leads there. */
function address(navigationHandler: string) {
  const config = { entity: 'Task', addressGroup: 'CustomerAddress', prefixIcon: 'pin', navigationHandler };
  return { type: 'customAddress', outputId: navigationHandler, config };
}

test('a tap on an address in the call list leads there, and one beside it opens the call', async ({
  page,
  application,
  server,
}) => {
  const card = details(
    words(inEnglish('Call {{Task.Nr}}')),
    ...['default', 'content', 'suffix'].map(address),
  );
  const tour = processOf('_SubProcess_Tour', 'tour-process', {
    Start_Tour: start('Task_List'),
    Task_List: screen(
      { name: 'Calls', impl: 'call-list', layoutTemplates: { task: listItem(1, card) } },
      'Task_Chosen',
    ),
    Task_Chosen: textScreen('A call was chosen', 'Back', 'End_Tour'),
    End_Tour: end(),
  });
  const day = {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Tour'),
    Task_Tour: subProcess('Tour', 'tour-process', '_SubProcess_Tour', 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(day, undefined, tour));
  await logIn(page, application, server);

  const first = page.locator('oxel-call-card').first();
  const row = (handler: string) => first.locator(`oxel-item[data-testid="${handler}"]`);
  const text = (handler: string) => row(handler).locator('oxel-text');
  await expect(text('suffix')).toBeVisible();
  for (const target of [
    row('default').locator('.prefix'),
    text('default'),
    text('content'),
    row('suffix').getByRole('button'),
  ]) {
    await target.click();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  }
  await expect(laidOutText(page, 'A call was chosen')).toHaveCount(0);
  await text('suffix').click();
  await expect(laidOutText(page, 'A call was chosen')).toBeVisible();
});
