import type { ReportMapping, ReportTemplateData, Task } from '../../core/entities/entity-types';
import { chooseTemplate, type TemplateChoice } from './choose-template';

const [callReport, customerReport] = [1, 2];
const templates = [
  { NR: 1, Type: callReport },
  { NR: 2, Type: callReport },
  { NR: 7, Type: customerReport },
] as ReportTemplateData[];
const mapping = (EngineerNo: number, ReportNr: number, TaskTypeNo = 3) =>
  ({ TaskTypeNo, EngineerNo, ReportNr }) as ReportMapping;

const choose = (call: Partial<Task>, choice: Partial<TemplateChoice> = {}) => {
  const chosen = chooseTemplate({
    type: callReport,
    call: { Nr: 100, TaskType: 3, Status: 4, ...call } as Task,
    isOwn: false,
    engineerNr: 12,
    templates,
    mappings: [mapping(-1, 1)],
    reports: [],
    ...choice,
  });
  return chosen instanceof Error ? chosen.message : chosen.NR;
};
const reported = { CallNr: 100, ReportNr: 2, Id: 1 } as never;
const reportedElsewhere = { CallNr: 5, ReportNr: 2, Id: 1 } as never;
const done = { Status: 6 };

it.each([
  ['the one that the call names, whatever its kind', choose({ ...done, ReportTemplateNo: 7 }), 7],
  ['none where that is missing', choose({ ReportTemplateNo: 8 }), 'reporting_no_report_template_message'],
  [
    'another one for the customer',
    choose({ ReportTemplateNo: 1 }, { type: customerReport, mappings: [mapping(-1, 7)] }),
    7,
  ],
  ['the one that a done call was reported with', choose(done, { reports: [reportedElsewhere, reported] }), 2],
  ['the mapped one for a done call without a report', choose(done, { reports: [reportedElsewhere] }), 1],
  ['none where the workflow brings no reports', choose(done), 'reporting_outdated_workflow_message'],
  ['the one in which it was filled in here', choose(done, { isOwn: true }), 1],
  ['none without mappings', choose({}, { mappings: [] }), 'reporting_no_report_template_message'],
  [
    'none for another kind of call',
    choose({ TaskType: 4 }),
    'reporting_no_report_template_for_task_type_message',
  ],
  [
    'none for another engineer',
    choose({}, { mappings: [mapping(5, 1)] }),
    'reporting_no_report_template_for_task_type_message',
  ],
  [
    'none of another kind',
    choose({}, { type: customerReport }),
    'reporting_no_report_template_for_report_type_message',
  ],
  ["the engineer's own", choose({}, { mappings: [mapping(-1, 1), mapping(12, 2)] }), 2],
  [
    "the one for all where the engineer's own is of another kind",
    choose({}, { mappings: [mapping(12, 7), mapping(-1, 1), mapping(-1, 2)] }),
    1,
  ],
])('chooses %s', (_which, chosen, expected) => {
  expect(chosen).toBe(expected);
});
