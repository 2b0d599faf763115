import { end, screen, start } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { serveCallWorkflow } from '../call-workflow';
import { callReport, customerReport } from './report-steps';

export const reporting = (name: string, configs: object, next: string) =>
  screen({ name, impl: 'reporting', configs: { sendOnSave: true, ...configs } }, next);

/** Each call of the tour is nothing but its two reports: the technician's, and the one that the customer signs. */
export function serveReportWorkflow(server: StandInServer): void {
  serveCallWorkflow(server, {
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
  });
}
