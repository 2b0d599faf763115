import { EnumReportType } from '../../../src/core/entities/enums/reports/enum-report-type';
import { choice, isSet, screen, service, type Step } from './steps';
import type { Wording } from './wording';

/**
 * What ends a call: the technician's own report, which stays on the device until the call is done, and that of the
 * customer, who signs it. They lead to the step named.
 */
export function reportSteps(say: Wording, next: string): Readonly<Record<string, Step>> {
  return {
    Task_Report: screen(
      {
        name: say('Report', 'Bericht'),
        impl: 'reporting',
        configs: {
          reportType: EnumReportType.enumreporttype_call_report,
          sendOnSave: false,
          reportFixation: 'afterCallCompletion',
        },
      },
      'Task_NeedsReport',
    ),
    Task_NeedsReport: service('needs-report', null, 'Gateway_Report'),
    Gateway_Report: choice(isSet('Output', 'IsValidCustomerReport'), 'Task_CustomerReport', next),
    Task_CustomerReport: screen(
      {
        name: say('Customer report', 'Kundenbericht'),
        impl: 'reporting',
        configs: {
          reportType: EnumReportType.enumreporttype_customer_report,
          sendOnSave: true,
          reportFixation: 'afterTransmission',
        },
      },
      next,
    ),
  };
}

/** Hands over what the technician's report holds at the end. */
export function sendReports(next: string): Step {
  return service('send-report-data', { sendCallReport: true }, next);
}
