import type { Report, ReportMapping, ReportTemplateData, Task } from '../../core/entities/entity-types';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';

export interface TemplateChoice {
  readonly type: EnumReportType;
  readonly call: Task;
  /** It is filled in on this device, or was and may still have to be sent. */
  readonly isOwn: boolean;
  readonly engineerNr: number | null;
  readonly templates: readonly ReportTemplateData[];
  readonly mappings: readonly ReportMapping[];
  /** Those that the server holds of all calls. */
  readonly reports: readonly Report[];
}

const everyEngineer = -1;

/**
 * The template of a call's report: the one that the call names, the one that it was reported with, or the one for its
 * kind of call and the engineer. An error's message is a translation key that says what is missing.
 */
export function chooseTemplate(choice: TemplateChoice): ReportTemplateData | Error {
  const { type, call, isOwn, templates, reports } = choice;
  const isCallReport = type === EnumReportType.enumreporttype_call_report;
  if (isCallReport && call.ReportTemplateNo) {
    const named = templates.find(({ NR }) => NR === call.ReportTemplateNo);
    return named ?? new Error('reporting_no_report_template_message');
  }
  if ((call.Status ?? 0) >= EnumTaskStatus.task_status_06_done && !isOwn) {
    if (!reports.length) return new Error('reporting_outdated_workflow_message');
    const used = reports.filter(({ CallNr }) => CallNr === call.Nr).map(({ ReportNr }) => ReportNr);
    const template = templates.find(({ NR, Type }) => Type === type && used.includes(NR));
    if (template) return template;
  }
  return chooseMappedTemplate(choice);
}

function chooseMappedTemplate({
  type,
  call,
  engineerNr,
  templates,
  mappings,
}: TemplateChoice): ReportTemplateData | Error {
  if (!mappings.length) return new Error('reporting_no_report_template_message');
  const fitting = mappings.filter(
    ({ TaskTypeNo, EngineerNo }) =>
      TaskTypeNo === call.TaskType && (EngineerNo === engineerNr || EngineerNo === everyEngineer),
  );
  if (!fitting.length) return new Error('reporting_no_report_template_for_task_type_message');
  const candidates = fitting.flatMap(({ EngineerNo, ReportNr }) => {
    const template = templates.find(({ NR, Type }) => NR === ReportNr && Type === type);
    return template ? [{ EngineerNo, template }] : [];
  });
  const [first] = candidates;
  if (!first) return new Error('reporting_no_report_template_for_report_type_message');
  return (candidates.find(({ EngineerNo }) => EngineerNo !== everyEngineer) ?? first).template;
}
