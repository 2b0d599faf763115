import {
  cancelOf,
  choice,
  compare,
  end,
  type flowElements,
  screen,
  service,
  start,
  subProcess,
} from '../server/demo/workflow/steps';
import type { StandInServer } from '../server/start-server';
import { processOf, serveWorkflow, workingDay } from './serve-workflow';

/**
 * A day that is nothing but its calls: the technician chooses one of the list, and it has these steps.
 *
 * @param called the processes that the steps call
 */
export function serveCallWorkflow(
  server: StandInServer,
  steps: Parameters<typeof flowElements>[0],
  called: Readonly<Record<string, object>> = {},
): void {
  const tour = {
    Start_Tour: start('Task_List'),
    Task_List: screen(
      { name: 'Calls', impl: 'call-list', configs: { callSelectionType: 'FreeSelection' } },
      'Gateway_List',
    ),
    Gateway_List: choice(compare('Output', 'Type', '==', 'CallListOutput'), 'Task_Call', 'End_Tour'),
    Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'Task_List'),
    Cancel_Call: cancelOf('Task_Call', 'Task_List'),
    End_Tour: end(),
  };
  const day = {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Tour'),
    Task_Tour: subProcess('Tour', 'tour-process', '_SubProcess_Tour', 'End_Day'),
    End_Day: end(),
  };
  const processes = {
    ...processOf('_SubProcess_Tour', 'tour-process', tour),
    ...processOf('_SubProcess_Call', 'call-process', steps, { customTitle: '{{Task.Id}}' }, 'Call'),
    ...called,
  };
  serveWorkflow(server, workingDay(day, server.world.records.entityNames, processes));
}
