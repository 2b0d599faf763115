import { button, details, headline, page as pageOf, words } from '../../server/demo/workflow/layout';
import {
  cancelOf,
  choice,
  compare,
  end,
  menuEntry,
  screen,
  service,
  start,
  subProcess,
} from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { photosOfCall, takePhoto } from '../call/photos';
import { useMaterial } from '../material/use-material';
import { arrivedReports, callReport, input, openReport } from '../reports/report-steps';
import { reporting } from '../reports/report-workflow';
import { arrivedWork } from '../running-line/arrived-work';
import { callCard, leaveStep, nextOfReport, openStep, press, sign } from '../running-line/working-day';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { openSideLine } from '../side-line';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

const next = pageOf([], [button('next', inEnglish('Next'))]);
const photos = pageOf([headline(words(inEnglish('Photos')))], [button('next', inEnglish('Next'))]);

/**
 * Holds when a list was left by choosing a call. Its finalize button gives an output of another
 * type, and the gateway then takes its second way.
 */
const isChosen = compare('Output', 'Type', '==', 'CallListOutput');
/**
 * The label tells the two lists apart in the test: "Evening" ends the tour, "Seen" goes on to the
 * photos inside a call.
 */
const listWith = (button: string) => ({
  callSelectionType: 'FreeSelection',
  showFinalizeButton: true,
  finalizeButtonLabel: inEnglish(button),
});

/** The calls only collect; all that the office hears of them is sent by the steps of the tour behind them. */
const tour = processOf('_SubProcess_Tour', 'tour-process', {
  Start_Tour: start('Task_Pool'),
  Task_Pool: subProcess('Urgent calls', 'call-pool-process', '_SubProcess_Pool', 'Send_Report'),
  Task_List: screen(
    {
      name: 'Calls',
      impl: 'call-list',
      configs: listWith('Evening'),
    },
    'Gateway_List',
  ),
  Gateway_List: choice(isChosen, 'Task_Call', 'End_Tour'),
  Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'Send_Report'),
  Send_Report: service('send-report-data', { sendCallReport: true }, 'Send_Material'),
  Send_Material: service('material-booking', null, 'Send_State'),
  Send_State: service('set-call-state', { State: 6 }, 'Task_List'),
  End_Tour: end(),
  Start_Map: menuEntry('Map', 2, 'Task_Map'),
  Task_Map: screen({ name: 'Map', impl: 'tour-details', layoutTemplates: next }, 'End_Tour'),
});

/**
 * Gives the taken call state 4 before work on it starts. The process ends without reporting
 * anything: control goes back to the tour at Send_Report, the same step that follows a call from
 * the list, so both kinds of call are reported by the same three services.
 */
const pool = processOf('_SubProcess_Pool', 'call-pool-process', {
  Start_Pool: start('Task_Offers'),
  Task_Offers: screen({ name: 'Offers', impl: 'call-pool' }, 'Service_Take'),
  Service_Take: service('set-call-state', { State: 4 }, 'Task_Urgent'),
  Task_Urgent: subProcess('Call', 'call-process', '_SubProcess_Call', 'End_Pool'),
  End_Pool: end(),
});

/** Before he adds photos and material he can look at other calls. */
const call = processOf('_SubProcess_Call', 'call-process', {
  Start_Call: start('Task_Report'),
  Task_Report: reporting('Report', { reportType: callReport, sendOnSave: false }, 'Task_Others'),
  Task_Others: screen({ name: 'Others', impl: 'call-list', configs: listWith('Seen') }, 'Gateway_Others'),
  Gateway_Others: choice(isChosen, 'Task_Look', 'Task_Photos'),
  Task_Look: subProcess('Look', 'call-process', '_SubProcess_Look', 'Task_Others'),
  Cancel_Look: cancelOf('Task_Look', 'Task_Others'),
  Task_Photos: screen({ name: 'Photos', impl: 'attachment-list', layoutTemplates: photos }, 'Task_Material'),
  Task_Material: screen(
    {
      name: 'Material',
      impl: 'material-stock',
      configs: { showMaterialMaster: true },
      layoutTemplates: next,
    },
    'End_Call',
  ),
  End_Call: end(),
});

/**
 * Is left by its button or, as in the test, by cancelling. Both lead back to the list inside the
 * call, where the call that was being worked on has to be the current one again.
 */
const look = processOf('_SubProcess_Look', 'call-process', {
  Start_Look: start('Task_Seen'),
  Task_Seen: textScreen('A look at {{Task.Name}}', 'Next', 'End_Look'),
  End_Look: end(),
});

/**
 * The signature is asked for outside the tour: Task_Home runs when the tour process has ended, and
 * its headline and picture still have to refer to the call worked on last. The processes are
 * spread into one object, so a key used twice would let the later one replace the earlier.
 */
const dayOf = ({ world }: StandInServer) =>
  workingDay(
    {
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Task_Tour'),
      Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'Task_Home'),
      Task_Home: screen(
        {
          name: 'Signature',
          layoutTemplates: pageOf(
            [
              headline(words(inEnglish('Home from {{Task.Name}}'))),
              details({
                type: 'signature',
                outputId: 'sign',
                config: { required: true, fileName: 'evening' },
              }),
            ],
            [button('next', inEnglish('Good night'))],
          ),
        },
        'End_Day',
      ),
      End_Day: end(),
    },
    world.records.entityNames,
    { ...tour, ...pool, ...call, ...look },
  );

test('what follows a call is about that one, be it from the pool, and whichever others he has looked at in it', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, dayOf(server));
  const { records } = server.world;
  // This is the order of work, and the results below are compared with it position by position.
  // Call 27 comes from the pool, the other two from the list.
  const calls = [27, 17, 18];
  // All three get the type of call 17, so that whatever depends on the type is alike for them.
  for (const nr of calls) records.change('Task', nr, { TaskType: records.find('Task', 17)!.TaskType });
  const pins = page.locator('oxel-tour-details:visible oxel-map .pin');
  const nameOf = (nr: number) => records.find('Task', nr)!.Name!;

  await logIn(page, application, server);
  await page
    .locator('oxel-call-pool:visible oxel-interpolatable-list-item')
    .filter({ hasText: 'C-27' })
    .click();
  for (const [at, nr] of calls.entries()) {
    // Call 27 is already open, since it was taken from the pool before the loop.
    if (nr !== 27) await openReport(page, nameOf(nr));
    // The value depends on the round: 3 for call 27, 4 for 17 and 5 for 18. A value filed under
    // the wrong call therefore shows in the comparison at the end.
    await input(page, 'Pressure').fill(String(3 + at));
    await nextOfReport(page).click();
    // The detour is made in the middle of call 17 and leads to 18, which has not been worked on
    // yet. If 18 stayed the current call after the cancel, the report, material and state of this
    // round would be filed under it.
    if (nr === 17) {
      await callCard(page, nameOf(18)).click();
      await expect(laidOutText(page, `A look at ${nameOf(18)}`)).toBeVisible();
      await page.locator('#cancelButton:visible').click();
    }
    await press(page, 'Seen');
    // Only this round takes a photo, after the look at the other call, which is why exactly one is
    // counted at the end.
    if (nr === 17) await takePhoto(page, openStep(page, 'Photos'), 1);
    await leaveStep(page, 'Photos');
    await useMaterial(page);
    await leaveStep(page, 'Material');
    // One report more is due in each round: one after call 27, two after 17, three after 18.
    // Waiting for it and for the list keeps the next round from starting while the steps behind
    // this call still run.
    await expect.poll(() => arrivedReports(server, callReport)).toHaveLength(at + 1);
    await expect(page.getByRole('button', { name: 'Evening' })).toBeVisible();
  }
  // Gives 27 with 4, then 27, 17 and 18 with 6. Equality with the whole list also rules out a
  // state for a call that was only looked at.
  const states = ['call 27 has state 4', ...calls.map((nr) => `call ${nr} has state 6`)];
  await expect.poll(() => arrivedWork(server)).toEqual(states);
  // Only the last three postings count, so those that the records held before don't matter.
  expect(
    records
      .all('MaterialPosting')
      .slice(-3)
      .map(({ TaskNr }) => TaskNr),
  ).toEqual(calls);
  const pressures = records.all('ReportData').filter(({ Name }) => Name === 'Pressure');
  expect(pressures.slice(-3).map(({ CallNo, Value }) => `${CallNo}: ${Value}`)).toEqual([
    '27: 3',
    '17: 4',
    '18: 5',
  ]);

  await openSideLine(page, 'Map');
  await expect(pins).not.toHaveCount(0);
  // count() reads once without waiting, so the line before has to wait for the first pins.
  expect(await pins.count()).toBeGreaterThan(1);
  // Next ends only the map that was opened from the menu. The list of the tour is still there, and
  // Evening leads from it to the end of the tour and on to the signature.
  await press(page, 'Next', 'Evening');
  await expect(laidOutText(page, `Home from ${nameOf(18)}`).locator('visible=true')).toBeVisible();
  await sign(page.locator('oxel-signature-pad:visible'));
  // The day begins anew before the picture is drawn.
  await press(page, 'Good night');
  await expect
    .poll(() => records.all('Attachments').find(({ Name }) => Name === 'evening.jpeg')?.QvId)
    .toBe(18);
  expect(photosOfCall(server)).toBe(1);
});
