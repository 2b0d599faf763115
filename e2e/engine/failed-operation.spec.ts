/*
 * Serves a small workflow whose service step can't succeed and follows both ways out of the error.
 * Retry runs the step again and ends in the same alert, Back returns to the text screen before it.
 * From there the same button leads into the failure once more, so the workflow is not stuck after
 * it was left.
 */
import { end, service, start } from '../../server/demo/workflow/steps';
import { button } from '../running-line/working-day';
import { serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

/** No workflow editor would write this state. */
const impossible = { State: 12 };

test('an operation that fails says so, and can be tried again or left', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(
    server,
    workingDay({
      Start: start('Task_Morning'),
      Task_Morning: textScreen('Good morning', 'Begin', 'Service_State'),
      Service_State: service('set-call-state', impossible, 'Task_Noon'),
      Task_Noon: textScreen('Enjoy your meal', 'Go on', 'End'),
      End: end(),
    }),
  );
  await logIn(page, application, server);
  await button(page, 'Begin').click();
  const failure = page.getByRole('alertdialog');
  await expect(failure).toContainText('An unexpected error occurred.');
  await failure.getByRole('button', { name: 'Retry' }).click();
  // Counts every alert in the document: a repeated failure must not pile a second one on the
  // first.
  await expect(page.locator('ion-alert')).toHaveCount(1);
  await failure.getByRole('button', { name: 'Back' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  await button(page, 'Begin').click();
  await expect(failure).toBeVisible();
});
