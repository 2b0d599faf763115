import { button, headline, page as pageOf, words } from '../../server/demo/workflow/layout';
import { choice, end, isSet, menuEntry, screen, service, start } from '../../server/demo/workflow/steps';
import { serveCallWorkflow } from '../call-workflow';
import { callCard, openStep, press } from '../running-line/working-day';
import { inEnglish, textScreen } from '../serve-workflow';
import { openSideLine } from '../side-line';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';
import { photosOfCall, takePhoto } from './photos';

const files = (name: string, next: string) =>
  screen(
    {
      name,
      impl: 'attachment-list',
      configs: { enableUploadInReadOnlyMode: true },
      layoutTemplates: pageOf([headline(words(inEnglish(name)))], [button('next', inEnglish('Next'))]),
    },
    next,
  );

/** Without a photo there is no way on. */
const steps = {
  Start_Call: start('Task_Files'),
  Task_Files: files('Photo of the leak', 'Service_Check'),
  Service_Check: service(
    'complex-condition',
    {
      path: [{ entityName: 'Task' }, { entityName: 'Attachments' }],
      mainEntity: 'Attachments',
      condition: {
        _type: 'BINARY',
        bin: '==',
        l: { _type: 'PROPERTY_VALUE', e: 'Attachments', p: 'Origin' },
        r: 2,
      },
    },
    'Gateway_Check',
  ),
  Gateway_Check: choice(isSet('Output', 'Result'), 'Task_Leave', 'Task_Missing'),
  Task_Missing: textScreen('A photo is missing', 'Add one', 'Task_Files'),
  Task_Leave: textScreen('Thank you', 'Leave', 'End_Call'),
  End_Call: end(),
  Start_More: menuEntry('More photos', 2, 'Task_More'),
  Task_More: files('Whatever else', 'End_More'),
  End_More: end(),
};

test('a photo counts as soon as it is taken, and what is added to an earlier step or beside the call arrives', async ({
  application,
  page,
  server,
}) => {
  serveCallWorkflow(server, steps);
  await logIn(page, application, server);
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  server.world.answers.set('AddAttachment', [{ connection: 'cut', applied: false, times: 1000 }]);
  await press(page, 'Next');
  await expect(laidOutText(page, 'A photo is missing')).toBeVisible();
  await press(page, 'Add one');
  const step = openStep(page, 'Photo of the leak');
  await takePhoto(page, step, 1);
  await step.locator('oxel-button').filter({ hasText: 'Next' }).click();
  await expect(laidOutText(page, 'Thank you').locator('visible=true')).toBeVisible();
  expect(photosOfCall(server)).toBe(0);
  server.world.answers.set('AddAttachment', []);

  const [back, forth] = [0, 1].map((way) => page.locator('oxel-stepper:visible .arrow').nth(way));
  await back.click();
  await takePhoto(page, step, 2);
  await forth.click();
  await expect.poll(() => photosOfCall(server)).toBe(2);

  await openSideLine(page, 'Call › More photos');
  const beside = page.locator('oxel-attachment-list:visible');
  await takePhoto(page, beside, 3);
  await openSideLine(page, 'Working day › Call');
  await expect.poll(() => photosOfCall(server)).toBe(3);
});

test('a photo of a call that the office gives to a colleague arrives all the same', async ({
  application,
  page,
  server,
}) => {
  serveCallWorkflow(server, steps);
  await logIn(page, application, server);
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  await takePhoto(page, openStep(page, 'Photo of the leak'), 1);
  server.world.records.change('Task', 17, { TourNr: 10, TourEngineerNr: 6 });
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('requestQueueSync').click();
  const message = page.getByRole('alertdialog').filter({ hasText: 'active call removed' });
  await message.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => photosOfCall(server)).toBe(1);
});
