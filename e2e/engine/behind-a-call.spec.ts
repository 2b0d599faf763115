import { button, details, headline, page as pageOf, words } from '../../server/demo/workflow/layout';
import {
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
import { leaveStep, nextOfReport, press, sign } from '../running-line/working-day';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { openSideLine } from '../side-line';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

const next = pageOf([], [button('next', inEnglish('Next'))]);

/** The calls only collect; all that the office hears of them is sent by the steps of the tour behind them. */
const tour = processOf('_SubProcess_Tour', 'tour-process', {
  Start_Tour: start('Task_List'),
  Task_List: screen(
    {
      name: 'Calls',
      impl: 'call-list',
      configs: {
        callSelectionType: 'FreeSelection',
        showFinalizeButton: true,
        finalizeButtonLabel: inEnglish('Evening'),
      },
    },
    'Gateway_List',
  ),
  Gateway_List: choice(compare('Output', 'Type', '==', 'CallListOutput'), 'Task_Call', 'Task_Sign'),
  Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'Send_Report'),
  Send_Report: service('send-report-data', { sendCallReport: true }, 'Send_Material'),
  Send_Material: service('material-booking', null, 'Send_State'),
  Send_State: service('set-call-state', { State: 6 }, 'Task_List'),
  Task_Sign: screen(
    {
      name: 'Signature',
      layoutTemplates: pageOf(
        [
          headline(words(inEnglish('Last was {{Task.Name}}'))),
          details({ type: 'signature', outputId: 'sign', config: { required: true, fileName: 'evening' } }),
        ],
        [button('next', inEnglish('Signed'))],
      ),
    },
    'Task_Photos',
  ),
  Task_Photos: screen({ name: 'Photos', impl: 'attachment-list', layoutTemplates: next }, 'End_Tour'),
  End_Tour: end(),
  Start_Map: menuEntry('Map', 2, 'Task_Map'),
  Task_Map: screen({ name: 'Map', impl: 'tour-details', layoutTemplates: next }, 'End_Tour'),
});

const call = processOf('_SubProcess_Call', 'call-process', {
  Start_Call: start('Task_Report'),
  Task_Report: reporting('Report', { reportType: callReport, sendOnSave: false }, 'Task_Material'),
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

const dayOf = ({ world }: StandInServer) =>
  workingDay(
    {
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Task_Tour'),
      Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'Task_Home'),
      Task_Home: textScreen('Home from {{Task.Name}}', 'Good night', 'End_Day'),
      End_Day: end(),
    },
    world.records.entityNames,
    { ...tour, ...call },
  );

test('what a tour sends behind its calls is about the last one, and its map shows all of them', async ({
  page,
  application,
  server,
}) => {
  server.world.reset();
  serveWorkflow(server, dayOf(server));
  const { records } = server.world;
  records.change('Task', 18, { TaskType: records.find('Task', 17)!.TaskType });
  const pins = page.locator('oxel-tour-details:visible oxel-map .pin');
  const names = [18, 17].map((nr) => records.find('Task', nr)!.Name!);

  await logIn(page, application, server);
  await openSideLine(page, 'Map');
  await expect(pins).not.toHaveCount(0);
  const places = await pins.count();
  expect(places).toBeGreaterThan(1);
  await press(page, 'Next');

  for (const [at, name] of names.entries()) {
    await openReport(page, name);
    await input(page, 'Pressure').fill(String(3 + at));
    await nextOfReport(page).click();
    await useMaterial(page);
    await leaveStep(page, 'Material');
    await expect.poll(() => arrivedReports(server, callReport)).toHaveLength(at + 1);
  }
  await expect.poll(() => arrivedWork(server)).toEqual([18, 17].map((nr) => `call ${nr} has state 6`));
  expect(
    records
      .all('MaterialPosting')
      .slice(-2)
      .map(({ TaskNr }) => TaskNr),
  ).toEqual([18, 17]);
  const pressures = records.all('ReportData').filter(({ Name }) => Name === 'Pressure');
  expect(pressures.slice(-2).map(({ CallNo, Value }) => `${CallNo}: ${Value}`)).toEqual(['18: 3', '17: 4']);

  await openSideLine(page, 'Map');
  await expect(pins).toHaveCount(places);
  await press(page, 'Next', 'Evening');
  await expect(laidOutText(page, `Last was ${names[1]}`).locator('visible=true')).toBeVisible();
  await sign(page.locator('oxel-signature-pad:visible'));
  await press(page, 'Signed');
  await expect
    .poll(() => records.all('Attachments').find(({ Name }) => Name === 'evening.jpeg')?.QvId)
    .toBe(17);
  await takePhoto(page, page.locator('oxel-attachment-list'), 1);
  await press(page, 'Next');
  // The photo beside the signature.
  await expect.poll(() => photosOfCall(server)).toBe(2);
  await expect(laidOutText(page, `Home from ${names[1]}`).locator('visible=true')).toBeVisible();
});
