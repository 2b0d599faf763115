/*
 * Checks that each step reads and writes the call that is current on its own way through the
 * workflow. The tour begins with call 18 from its list, a menu entry looks at call 17 beside it,
 * and the tour later changes to call 28 by its number. The forms show the current call and take
 * input for it or its customer, and the server's records tell where that input went.
 */
import {
  button,
  details,
  headline,
  input,
  page as layoutPage,
  words,
} from '../../server/demo/workflow/layout';
import { end, menuEntry, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import { arrivedWork } from '../running-line/arrived-work';
import { callCard, press } from '../running-line/working-day';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { openSideLine } from '../side-line';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

/**
 * Builds a screen from a headline, any number of fields and one button, which leads to the step
 * given as `to`. Placeholders such as {{Task.Id}} are only passed on here; they are filled when
 * the screen is shown, with the call that is current then.
 */
const form = (name: string, text: string, next: string, to: string, ...fields: ReturnType<typeof input>[]) =>
  screen(
    {
      name,
      layoutTemplates: layoutPage(
        [headline(words(inEnglish(text))), details(...fields)],
        [button('next', inEnglish(next))],
      ),
    },
    to,
  );
const anyCall = { callSelectionType: 'FreeSelection' };

/** No process stands for a call: the steps of the tour work on the one that was chosen. */
const tour = processOf('_SubProcess_Tour', 'tour-process', {
  Start_Tour: start('Task_List'),
  Task_List: screen({ name: 'Calls', impl: 'call-list', configs: anyCall }, 'Task_Door'),
  Task_Door: form(
    'Door',
    '{{Task.Id}} at {{Customer.Name}}',
    'There',
    'Service_There',
    input('Customer', 'Phone', inEnglish('Phone')),
  ),
  Service_There: service('set-call-state', { State: 5 }, 'Task_Number'),
  Task_Number: form('Number', 'Another call?', 'Fetch it', 'Service_Load', {
    type: 'customInput',
    outputId: 'CallId',
    config: { label: inEnglish('Its number') },
  }),
  Service_Load: service('load-call-by-id', null, 'Task_Loaded'),
  Task_Loaded: form(
    'Loaded',
    'Also {{Task.Id}}',
    'Done',
    'Task_Still',
    input('Task', 'Comment', inEnglish('Comment')),
  ),
  Task_Still: textScreen('Still {{Task.Id}}', 'Go on', 'End_Tour'),
  End_Tour: end(),
});

/**
 * Two ways stand side by side: the day with its tour, and Start_Coming in the menu with a list and
 * an end of its own. A call chosen on the second must not become that of the first.
 */
const day = workingDay(
  {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Tour'),
    Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'Task_Evening'),
    Task_Evening: textScreen('Good evening', 'Home', 'End_Day'),
    End_Day: end(),
    Start_Coming: menuEntry('Coming days', 2, 'Task_Coming'),
    Task_Coming: screen({ name: 'Coming', impl: 'call-list', configs: anyCall }, 'Task_Look'),
    Task_Look: textScreen('Only a look at {{Task.Id}}', 'Back', 'End_Coming'),
    End_Coming: end(),
  },
  ['Engineer', 'Task', 'TourData', 'Settings', 'Customer'],
  tour,
);

test('each step works on the call and the customer that it shows', async ({ page, application, server }) => {
  serveWorkflow(server, day);
  const { records } = server.world;
  await logIn(page, application, server);
  await callCard(page, records.find('Task', 18)!.Name!).click();
  const name = records.find('Customer', 3)!.Name!;
  await expect(laidOutText(page, `C-18 at ${name}`)).toBeVisible();

  await openSideLine(page, 'Coming days');
  await callCard(page, records.find('Task', 17)!.Name!).click();
  await expect(laidOutText(page, 'Only a look at C-17')).toBeVisible();
  await openSideLine(page, 'Working day');
  // The tour still stands at its first form with call 18, although 17 was chosen last.
  await expect(laidOutText(page, `C-18 at ${name}`)).toBeVisible();
  await page.getByTestId('Phone').locator('input').fill('0123 456');
  await press(page, 'There');
  await expect.poll(() => arrivedWork(server)).toContain('call 18 has state 5');
  // Phone is a field of the customer and not of the call, so the input has to land at customer 3,
  // to whom call 18 belongs.
  await expect.poll(() => records.find('Customer', 3)?.Phone).toBe('0123 456');

  // One that the phone doesn't hold yet.
  await page.getByTestId('CallId').locator('input').fill('28');
  // From here on the tour works on call 28: the placeholder that gave C-18 before now gives C-28,
  // without a visit to the list.
  await press(page, 'Fetch it');
  await expect(laidOutText(page, 'Also C-28')).toBeVisible();
  // The call fetched by number has to be kept along with the step. Falling back to the one chosen
  // from the list would show C-18.
  await page.reload();
  await expect(laidOutText(page, 'Also C-28')).toBeVisible();
  await page.getByTestId('Comment').locator('input, textarea').first().fill('Ring twice');
  await press(page, 'Done');
  await expect.poll(() => records.find('Task', 28)?.Comment).toBe('Ring twice');
  // The tour began with call 18, so a step that still held on to it would have written the comment
  // there.
  expect(records.find('Task', 18)?.Comment).not.toBe('Ring twice');

  const syncs = () => server.world.received.all.filter(({ service }) => service === 'MobileData').length;
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  // Both bounds are fixed before the first round, because the array is built once. With 5
  // synchronisations so far they are 5 and 6: the first round waits for the sixth, the second for
  // the seventh.
  for (const before of [syncs(), syncs() + 1]) {
    // By key: a tap as quick as the second one passes for half of a double tap.
    await page.getByTestId('requestQueueSync').press('Enter');
    await expect.poll(syncs).toBeGreaterThan(before);
  }
  // Asks only that the text is in the document, not that it can be seen, since the menu has been
  // opened meanwhile. After two synchronisations the step must still have the call that was
  // fetched by its number.
  await expect(laidOutText(page, 'Still C-28')).toBeAttached();
});
