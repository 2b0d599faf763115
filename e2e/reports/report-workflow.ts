import {
  cancelOf,
  choice,
  compare,
  end,
  screen,
  service,
  start,
  subProcess,
} from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { processOf, serveWorkflow, workingDay } from '../serve-workflow';

const callReport = 1;
const customerReport = 2;

const reporting = (name: string, configs: object, next: string) =>
  screen({ name, impl: 'reporting', configs: { sendOnSave: true, ...configs } }, next);

/** Each call of the tour is nothing but its two reports: the technician's, and the one that the customer signs. */
export function serveReportWorkflow(server: StandInServer): void {
  const called = {
    ...processOf('_SubProcess_Tour', 'tour-process', {
      Start_Tour: start('Task_List'),
      Task_List: screen(
        { name: 'Calls', impl: 'call-list', configs: { callSelectionType: 'FreeSelection' } },
        'Gateway_List',
      ),
      Gateway_List: choice(compare('Output', 'Type', '==', 'CallListOutput'), 'Task_Call', 'End_Tour'),
      Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'Task_List'),
      Cancel_Call: cancelOf('Task_Call', 'Task_List'),
      End_Tour: end(),
    }),
    ...processOf(
      '_SubProcess_Call',
      'call-process',
      {
        Start_Call: start('Task_Report'),
        Task_Report: reporting(
          'Report',
          { reportType: callReport, reportFixation: 'afterCallCompletion' },
          'Task_Customer',
        ),
        Task_Customer: reporting(
          'Customer report',
          { reportType: customerReport, reportFixation: 'afterTransmission' },
          'End_Call',
        ),
        End_Call: end(),
      },
      { customTitle: '{{Task.Id}}' },
    ),
  };
  const day = {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Tour'),
    Task_Tour: subProcess('Tour', 'tour-process', '_SubProcess_Tour', 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(day, server.world.records.entityNames, called));
}
