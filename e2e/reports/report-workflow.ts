import {
  cancelOf,
  choice,
  compare,
  end,
  flowElements,
  screen,
  service,
  start,
  subProcess,
} from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { serveWorkflow } from '../serve-workflow';

const callReport = 1;
const customerReport = 2;

type Steps = Parameters<typeof flowElements>[0];

const process = (id: string, impl: string, steps: Steps, configs = {}) => ({
  [id]: {
    id,
    $type: impl === 'root-process' ? 'bpmn:Process' : 'bpmn:SubProcess',
    name: 'Reports',
    impl,
    configs,
    flowElements: flowElements(steps),
  },
});

const reporting = (name: string, configs: object, next: string) =>
  screen({ name, impl: 'reporting', configs: { sendOnSave: true, ...configs } }, next);

/** Each call of the tour is nothing but its two reports: the technician's, and the one that the customer signs. */
export function serveReportWorkflow(server: StandInServer): void {
  const entities = server.world.records.entityNames.map((name) => [name, {}]);
  const rootElements = {
    ...process('Process_Day', 'root-process', {
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Task_Tour'),
      Task_Tour: subProcess('Tour', 'tour-process', '_SubProcess_Tour', 'End_Day'),
      End_Day: end(),
    }),
    ...process('_SubProcess_Tour', 'tour-process', {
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
    ...process(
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
  serveWorkflow(server, { requiredEntities: Object.fromEntries(entities), rootElements });
}
