import { addDays, set, startOfToday } from 'date-fns';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import { timeOfDay } from '../../server/demo/demo-days';
import { button, headline, input, page as layoutPage, words } from '../../server/demo/workflow/layout';
import {
  choice,
  compare,
  end,
  isSet,
  screen,
  service,
  start,
  subProcess,
} from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { callCard, press } from '../running-line/working-day';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

type Steps = Parameters<typeof workingDay>[0];

const at = (day: number, hours: number, minutes = 0) => set(addDays(startOfToday(), day), { hours, minutes });

/** The day chooses its tour, goes a way of its own to the tour's process, and works on call after call there. */
function serveDay(server: StandInServer, first: string, wayToTour: Steps, workEnd: number): void {
  const remark = input('TourData', 'Info', inEnglish('Remark'));
  const day: Steps = {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Gateway_Tour'),
    Gateway_Tour: choice(isSet('Output', 'TourData'), first, 'Task_Free'),
    Task_Free: textScreen('A day off', 'Look again', 'Task_SelectTour'),
    ...wayToTour,
    Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'End_Day'),
    End_Day: end(),
  };
  const tour = processOf('_SubProcess_Tour', 'tour-process', {
    Start_Tour: start('Task_List'),
    Task_List: screen(
      {
        name: 'Calls',
        impl: 'call-list',
        configs: { showFinalizeButton: true, finalizeButtonLabel: inEnglish('Go home') },
      },
      'Gateway_List',
    ),
    Gateway_List: choice(compare('Output', 'Type', '==', 'CallListOutput'), 'Task_Call', 'Task_Remark'),
    Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'Task_List'),
    Task_Remark: screen(
      {
        name: 'Remark',
        layoutTemplates: layoutPage(
          [headline(words(inEnglish('How was your day?')), remark)],
          [button('send', inEnglish('Send'))],
        ),
      },
      'Task_WorkEnd',
    ),
    Task_WorkEnd: service('send-timestamp', { Type: workEnd }, 'End_Tour'),
    End_Tour: end(),
  });
  const call = processOf('_SubProcess_Call', 'call-process', {
    Start_Call: start('Task_Work'),
    Task_Work: textScreen('At work', 'Done', 'Task_Done'),
    Task_Done: service('set-call-state', { State: 6 }, 'End_Call'),
    End_Call: end(),
  });
  serveWorkflow(server, workingDay(day, undefined, { ...tour, ...call }));
}

/** The time stamps that have arrived: "5 of tour 7". */
function timeStamps({ world }: StandInServer): string[] {
  const element = (body: string, name: string) => new RegExp(`<${name}>(.*?)</${name}>`).exec(body)?.[1];
  return world.received.all
    .filter(({ service }) => service === 'MobileSendTimeStamp')
    .map(({ body }) => `${element(body, 'Type')} of tour ${element(body, 'TourNr')}`);
}

test('a late shift whose begin nobody reports goes on after midnight, with what was typed', async ({
  page,
  application,
  server,
}) => {
  serveDay(server, 'Task_Tour', {}, 5);
  server.world.records.change('TourData', 7, { Begin: timeOfDay('14:00'), End: timeOfDay('22:00') });
  await page.clock.install({ time: at(0, 23, 50) });
  await logIn(page, application, server);
  await callCard(page, 'Hallenbad Lindhofen').click();
  await press(page, 'Done');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await page.clock.fastForward('12:00');
  await page.clock.runFor(2_000);
  await press(page, 'Go home');
  await page.getByLabel('Remark').fill('Bring a ladder');
  await page.clock.fastForward('05:00');
  await press(page, 'Send');
  await expect.poll(() => timeStamps(server)).toEqual(['5 of tour 7']);
});

test('whoever was on stand-by all night reports its end for that night', async ({
  page,
  application,
  server,
}) => {
  const [begin, end] = [8, 9];
  const wayToTour = { Task_Begin: service('send-timestamp', { Type: begin }, 'Task_Tour') };
  serveDay(server, 'Task_Begin', wayToTour, end);
  await page.clock.install({ time: at(0, 18) });
  await logIn(page, application, server);
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await page.clock.fastForward('13:30:00');
  await press(page, 'Go home', 'Send');
  await page.getByTestId('dateTimePickerConfirm').click();
  // The next day begins at once, with a stand-by of its own.
  await expect.poll(() => timeStamps(server).slice(0, 2)).toEqual(['8 of tour 7', '9 of tour 7']);
});

const beginFirst = {
  Task_Begin: textScreen('Tour {{TourData.Nr}}', 'Begin', 'Task_WorkStart'),
  Task_WorkStart: service('send-timestamp', { Type: 0 }, 'Task_Tour'),
};

test('a day that nobody began gives way also before the process of its tour', async ({
  page,
  application,
  server,
}) => {
  serveDay(server, 'Task_Begin', beginFirst, 5);
  await page.clock.install({ time: at(0, 16) });
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Tour 7')).toBeVisible();
  await page.clock.fastForward('15:30:00');
  await expect(laidOutText(page, 'Tour 8')).toBeVisible();
  await press(page, 'Begin');
  await expect.poll(() => timeStamps(server)).toEqual(['0 of tour 8']);
});

test('a tour that the office puts off before its begin is not for today', async ({
  page,
  application,
  server,
}) => {
  const { records } = server.world;
  const [today, tomorrow] = [0, 1].map((day) => toLocalIsoSeconds(at(day, 0)));
  records.change('TourData', 12, { Date: today, Status: 1 });
  serveDay(server, 'Task_Begin', beginFirst, 5);
  await page.clock.install({ time: at(0, 7) });
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Tour 7')).toBeVisible();
  records.change('TourData', 7, { Date: tomorrow });
  await page.clock.fastForward('10:00');
  await expect(laidOutText(page, 'Tour 12')).toBeVisible();
  await press(page, 'Begin');
  await expect.poll(() => timeStamps(server)).toEqual(['0 of tour 12']);
});
