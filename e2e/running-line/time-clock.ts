import { button, headline, page, words } from '../../server/demo/workflow/layout';
import { end, flowElements, screen, service, start } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { serveWorkflow } from '../serve-workflow';

const [workStart, breakStart, breakEnd] = [0, 1, 2];

const clock = {
  name: 'Time clock',
  layoutTemplates: page(
    [headline(words([{ lang: 'en', text: 'Time clock' }]))],
    [button('stamp', [{ lang: 'en', text: 'Stamp' }])],
  ),
};

const document = {
  requiredEntities: { Engineer: {}, TourData: {}, Settings: {} },
  rootElements: {
    Process_Day: {
      id: 'Process_Day',
      $type: 'bpmn:Process',
      name: 'Working day',
      impl: 'root-process',
      configs: {},
      flowElements: flowElements({
        Start_Day: start('Task_SelectTour'),
        Task_SelectTour: service('select-tour', null, 'Task_Clock'),
        Task_Clock: screen(clock, 'Task_WorkStart'),
        Task_WorkStart: service('send-timestamp', { Type: workStart }, 'Task_BreakStart'),
        Task_BreakStart: service('send-timestamp', { Type: breakStart }, 'Task_BreakEnd'),
        Task_BreakEnd: service('send-timestamp', { Type: breakEnd }, 'End_Day'),
        End_Day: end(),
      }),
    },
  },
};

/** A workflow in which one press sends three time stamps. */
export function serveTimeClock(server: StandInServer): void {
  serveWorkflow(server, document);
}
