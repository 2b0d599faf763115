import type { DemoDays } from '../demo-days';
import { recordList } from './record-list';

const callReport = 1;
const customerReport = 2;
const everyEngineer = -1;

/** A label with its input beside it, in the designer's own measures. */
const row = (line: number, label: string, input: string) =>
  `<label id="label ${line}" top="${line * 30}" left="0" width="140" height="20" text="${label}"/>` +
  input.replace('/>', ` top="${line * 30}" left="160" width="200" height="20"/>`);

const rules = (target: string, ...rules: readonly (readonly [type: number, value: string])[]) =>
  `<validation id="rules of ${target}" target="${target}">${rules
    .map(([type, value]) => `<rule type="${type}" value="${value}"/>`)
    .join('')}</validation>`;

const [mandatory, equal, atMost, atLeast, numeric] = [0, 2, 6, 7, 10];

/** As the report designer draws it. */
const maintenanceXml = `<?xml version="1.0" encoding="utf-8"?>
<report type="1"><page title="Maintenance">
  ${row(0, 'System', '<field id="System" default="{17}"/>')}
  ${row(1, 'Serial no.', '<field id="Serial no." default="{18}" useBarcode="true"/>')}
  ${row(2, 'Operating pressure (bar)', '<field id="Pressure"/>')}
  ${rules('Pressure', [numeric, ''], [atLeast, '0'], [atMost, '16'])}
  ${row(3, 'Next maintenance', '<datetime id="Next maintenance" type="1"/>')}
  <group id="Safety" text="Safety check" top="130" left="0" width="360" height="90">
    <check id="Emergency stop" text="Emergency stop tested" top="140"/>
    <check id="Guards" text="Guards &amp; covers in place" top="170"/>
  </group>
  <list id="Faults" text="Faults found" maxItems="20"><cmplx displayMember="Component">
    ${row(0, 'Component', '<combo id="Component" dataSource="1" dataType="0" dataSet="Pump parts"/>')}
    ${row(1, 'Fault', '<field id="Fault" multiLine="true"/>')}
    <check id="Repaired" text="Repaired" top="60"/>
  </cmplx></list>
  <check id="Second visit" text="Second visit needed" top="300"/>
  ${row(11, 'What for?', '<field id="Reason" multiLine="true" visibleIf="Again"/>').replace(
    'text="What for?"',
    'text="What for?" visibleIf="Again"',
  )}
  ${rules('Reason', [mandatory, ''])}
  <validation id="Ticked" target="Second visit"><rule type="${equal}" value="1"/></validation>
  <condition id="Again"><ref target="Ticked"/></condition>
</page></report>`;

/** As the server makes it of a template. */
const acceptanceForm = {
  title: 'Customer Report',
  pages: [
    {
      title: 'Acceptance',
      items: [
        { type: 'text', text: "='Call ' + context.task.displayId + ', ' + context.task.customerName" },
        {
          type: 'textInput',
          id: 'Work',
          label: 'Work carried out',
          multiLine: true,
          defaultValue: '=context.task.comment',
        },
        {
          type: 'table',
          rows: '=context.task.materialBookings',
          columns: [
            '=constants.materialBookingColumns.description',
            '=constants.materialBookingColumns.quantity',
          ],
        },
        {
          type: 'table',
          rows: '=context.task.serviceBookings',
          columns: ['=constants.serviceColumns.description', '=constants.serviceColumns.quantity'],
        },
        { type: 'textInput', id: 'Customer', label: 'Name in block letters' },
        { type: 'signatureInput', id: 'Signature', label: 'Signature of the customer' },
      ],
    },
  ],
};

/** The rows of a report: itself, its only page, and one for each input. */
const rowsFor = (type: number, names: readonly string[]) =>
  JSON.stringify(
    ['Report', 'Page1', ...names].map((Name, at) => ({
      Name,
      Value: '',
      ReportIndex: at,
      ParentIndex: at > 1 ? 1 : 0,
      Type: type,
    })),
  );

const maintenanceInputs = [
  'System',
  'Serial no.',
  'Pressure',
  'Next maintenance',
  'Emergency stop',
  'Guards',
  'Second visit',
  'Reason',
];

export const reportTemplates = ({ midnight }: DemoDays) =>
  recordList('ReportTemplateData', [
    {
      NR: 1,
      Name: 'Maintenance',
      Type: callReport,
      TemplateXml: maintenanceXml,
      TemplateDataItems: rowsFor(callReport, maintenanceInputs),
      ModifiedOn: midnight(-30),
    },
    {
      NR: 2,
      Name: 'Acceptance',
      Type: customerReport,
      TemplatePellForm: JSON.stringify(acceptanceForm),
      TemplateDataItems: rowsFor(customerReport, ['Work', 'Customer', 'Signature']),
      ModifiedOn: midnight(-30),
    },
    {
      NR: 3,
      Name: 'With an item that nobody knows',
      Type: callReport,
      TemplateXml: '<report type="1"><page title=""><hologram id="Pump"/></page></report>',
      TemplateDataItems: rowsFor(callReport, []),
      ModifiedOn: midnight(-30),
    },
    {
      NR: 4,
      Name: 'With rows that nobody can read',
      Type: callReport,
      TemplateXml: maintenanceXml,
      TemplateDataItems: '[{"Name":"Report"}]',
      ModifiedOn: midnight(-30),
    },
  ]);

export const reportMappings = recordList('ReportMapping', [
  { NR: 1, TaskTypeNo: 1, EngineerNo: everyEngineer, ReportNr: 1 },
  { NR: 2, TaskTypeNo: 1, EngineerNo: 5, ReportNr: 2 },
]);

export const reports = recordList('Report', [{ Id: 1, CallNr: 20, ReportNr: 1 }]);

export const reportData = recordList(
  'ReportData',
  ['Report', 'Page1', 'System', 'Pressure', 'Emergency stop'].map((Name, at) => ({
    NR: at + 1,
    CallNo: 20,
    Type: callReport,
    ReportIndex: at,
    ParentIndex: at > 1 ? 1 : 0,
    Name,
    Value: { System: 'Circulation pump 1', Pressure: '2.1', 'Emergency stop': '1' }[Name] ?? '',
  })),
);

export const reportDictionary = recordList(
  'ReportDictionary',
  [
    ['Pump parts', 'Mechanical seal', 'SEAL'],
    ['Pump parts', 'Non-return valve', 'VALVE'],
    ['Pump parts', 'Pressure gauge', 'GAUGE'],
    ['Weather', 'Dry', 'DRY'],
    ['Weather', 'Rain', 'RAIN'],
  ].map(([Dictionary, Name, Value], at) => ({ NR: at + 1, Dictionary, Name, Value })),
);
