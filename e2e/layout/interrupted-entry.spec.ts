import { button, details, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, start, type Step } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

const faults = {
  type: 'listInput',
  outputId: 'faults',
  config: {
    label: inEnglish('Faults'),
    items: [
      {
        id: 'fault',
        type: 'customInput',
        outputId: 'fault',
        config: { label: inEnglish('Fault'), required: true },
      },
    ],
  },
};

const afterAnHour: Step = {
  element: {
    $type: 'bpmn:BoundaryEvent',
    attachedToRef: 'Task_Faults',
    eventDefinitions: [{ $type: 'bpmn:TimerEventDefinition', timeDuration: { body: 'PT1H' } }],
  },
  next: [{ to: 'Task_Remind' }],
};

const document = workingDay({
  Start: start('Task_Faults'),
  Task_Faults: screen(
    { name: 'Faults', layoutTemplates: pageOf([details(faults)], [button('next', inEnglish('Next'))]) },
    'End',
  ),
  Timer_Faults: afterAnHour,
  Task_Remind: textScreen('Call the office', 'Done', 'Task_Faults'),
  End: end(),
});

test('a reminder closes the form of an entry, and what was typed there waits in it', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, document);
  await page.clock.install();
  await logIn(page, application, server);
  const add = page.getByTestId('add-button');
  const form = page.locator('oxel-dynamic-form');
  const fault = form.locator('#fault input');
  await add.click();
  await fault.fill('Leak at the');
  await page.clock.fastForward('01:00:00');

  await expect(laidOutText(page, 'Call the office')).toBeVisible();
  await expect(form).toHaveCount(0);
  await page.locator('oxel-footer oxel-button').filter({ hasText: 'Done' }).click();
  await add.click();
  await expect(fault).toHaveValue('Leak at the');
  await form.getByTestId('cancel-button').click();
  await expect(form).toHaveCount(0);
  await add.click();
  await expect(fault).toHaveValue('');
});
