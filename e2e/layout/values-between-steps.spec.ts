import { button, details, input, page as layout, words } from '../../server/demo/workflow/layout';
import { choice, end, isSet, screen, service, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

const isEmpty = (entity: string, name: string) => ({ ...isSet(entity, name), _type: 'FALSY_CHECK' });

const withCondition = <Element extends { readonly config: object }>(element: Element, condition: object) => ({
  ...element,
  config: { ...element.config, ...condition },
});

const field = (outputId: string, inputType: string) => ({
  type: 'customInput',
  outputId,
  config: { label: inEnglish(outputId), inputType },
});

const isOvertime = {
  _type: 'BINARY',
  bin: '>',
  l: { _type: 'DATE_CAST', func: 'time', args: { _type: 'PROPERTY_VALUE', e: 'Output', p: 'finished' } },
  r: '18:00',
};

const visit = layout(
  [
    details(
      input('Task', 'Comment', inEnglish('Comment')),
      input('Task', 'DateFrom', inEnglish('Date')),
      field('extra', 'number'),
      field('finished', 'time'),
      withCondition(words(inEnglish('No second time frame')), { hideIf: isSet('Task', 'TimeFrame2Start') }),
    ),
  ],
  [withCondition(button('save', inEnglish('Save')), { disableIf: isEmpty('Values', 'Comment') })],
);

const document = workingDay({
  Start_Day: start('Task_SelectTour'),
  Task_SelectTour: service('select-tour', null, 'Task_SelectCall'),
  Task_SelectCall: service('select-call', null, 'Task_Visit'),
  Task_Visit: screen({ name: 'Visit', layoutTemplates: visit }, 'Gate_Overtime'),
  Gate_Overtime: choice(isOvertime, 'Note_Setup', 'Task_Early'),
  Note_Setup: service(
    'send-data',
    { entityName: 'Task', entityField: 'SetupTime', data: '{{ Output.extra }}', forceSync: true },
    'Task_Late',
  ),
  Task_Late: textScreen('Overtime on {{ Output.DateFrom }}', 'Close', 'End_Day'),
  Task_Early: textScreen('In time', 'Close', 'End_Day'),
  End_Day: end(),
});

test('what was filled in on a screen is there for its conditions and for the steps behind it', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, document);
  await logIn(page, application, server);

  const save = page.locator('oxel-button#save');
  await expect(page.getByText('No second time frame')).toBeVisible();
  await page.locator('#Comment textarea').fill('');
  await expect(save).toHaveJSProperty('disabled', true);
  await page.locator('#Comment textarea').fill('Seal replaced');
  await expect(save).toHaveJSProperty('disabled', false);
  await page.locator('#finished input').fill('18:30');
  await save.click();

  const overtime = page.getByText(/^Overtime on \d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/);
  await expect(overtime).toBeVisible();
  const changes = () =>
    server.world.received.all
      .filter(({ service }) => service === 'MobileData')
      .flatMap(({ body }) => JSON.parse(body).Entities?.Task?.Changes ?? [])
      .flatMap((changed: object) => Object.values(changed));
  await expect.poll(changes).toContainEqual({ Comment: 'Seal replaced', SetupTime: null });
  await page.reload();
  await expect(overtime).toBeVisible();
});
