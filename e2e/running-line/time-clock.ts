import { button, headline, page, words } from '../../server/demo/workflow/layout';
import { end, screen, service, start } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';

const [workStart, breakStart, breakEnd] = [0, 1, 2];

const clock = {
  name: 'Time clock',
  layoutTemplates: page([headline(words(inEnglish('Time clock')))], [button('stamp', inEnglish('Stamp'))]),
};

const document = workingDay(
  {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Clock'),
    Task_Clock: screen(clock, 'Task_WorkStart'),
    Task_WorkStart: service('send-timestamp', { Type: workStart }, 'Task_BreakStart'),
    Task_BreakStart: service('send-timestamp', { Type: breakStart }, 'Task_BreakEnd'),
    Task_BreakEnd: service('send-timestamp', { Type: breakEnd }, 'End_Day'),
    End_Day: end(),
  },
  ['Engineer', 'TourData', 'Settings'],
);

/** A workflow in which one press sends three time stamps. */
export function serveTimeClock(server: StandInServer): void {
  serveWorkflow(server, document);
}
