import { TestBed } from '@angular/core/testing';
import type { ReportData, ReportTemplateData, Task } from '../../core/entities/entity-types';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { SetActiveResource } from '../../state/app/app.actions';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { RequestQueue } from '../../sync/queue/request-queue';
import type { ConvertedReport } from '../templates/converted-report';
import { ReportTemplateConverter } from '../templates/report-template-converter';
import { ReportDataService } from './report-data.service';

const { enumreporttype_call_report: ofCall, enumreporttype_customer_report: ofCustomer } = EnumReportType;
const rows = ['Report', 'Name', 'Sign', 'Second'].map((Name, at) => ({
  Name,
  Value: '',
  ReportIndex: at,
  ParentIndex: at ? 1 : 0,
  Type: 2,
}));
const form = {
  title: '',
  pages: [
    {
      title: '',
      items: [
        { type: 'textInput', id: 'Name' },
        { type: 'signatureInput', id: 'Sign' },
        { type: 'signatureInput', id: 'Second' },
      ],
    },
  ],
};

const queue = { toArray: vi.fn(() => []) };
let trial: TaskTrial;
let service: ReportDataService;
const context = {};

beforeEach(() => {
  trial = new TaskTrial({ provide: RequestQueue, useValue: queue }).hold('Task', {
    Nr: 17,
    Id: 'C-17',
    ReportTemplateNo: 1,
  } as Task);
  trial.engine.store.dispatch(new SetActiveResource('R17'));
  service = TestBed.inject(ReportDataService);
});

/** The same template for both reports of the call. */
function convert(type: EnumReportType, fields: Partial<ReportTemplateData> = {}): ConvertedReport | Error {
  trial.hold('ReportTemplateData', {
    NR: 1,
    Name: '',
    Type: type,
    TemplateErrors: '',
    TemplateXml: '',
    TemplatePellForm: JSON.stringify(form),
    TemplateDataItems: JSON.stringify(rows),
    ModifiedOn: new Date(),
    ...fields,
  });
  return TestBed.inject(ReportTemplateConverter).convertReport(ofCall, context);
}

const stored = () => TestBed.inject(EntityDataService).getAllEntityItems('ReportData') as ReportData[];

it('replaces what it has stored, and keeps both reports of a call apart', async () => {
  const report = convert(ofCustomer) as ConvertedReport;
  service.updateReportData({ Name: 'first' }, ofCall, context, report);
  service.updateReportData({ Name: 'other' }, ofCustomer, context, report);
  const earlier = stored().filter(({ Type }) => Type === ofCall);
  service.updateReportData({ Name: 'second' }, ofCall, context, report);
  expect(stored()).toHaveLength(8);
  expect(earlier.some(({ NR }) => stored().some((row) => row.NR === NR))).toBe(false);
  expect(service.savedValues(ofCall, context, report)).toMatchObject({ Name: 'second' });
  expect(service.savedValues(ofCustomer, context, report)).toMatchObject({ Name: 'other' });
});

it('looks through what waits to be sent once for a whole report, however long it is', () => {
  const report = convert(ofCall) as ConvertedReport;
  queue.toArray.mockClear();
  service.updateReportData({ Name: 'first' }, ofCall, context, report);
  expect(queue.toArray).toHaveBeenCalledTimes(1);
  expect(stored().map(({ NR }) => NR)).toEqual([-1, -2, -3, -4]);
});

it('sends a report together with the signatures that are there', async () => {
  const report = convert(ofCall) as ConvertedReport;
  const values = { Name: 'K. Brandt', Sign: '1;2;', Second: '' };
  for (const type of [ofCall, ofCustomer]) {
    service.updateReportData(values, type, context, report);
    await service.saveAndSendChanges(type, context, report);
  }
  expect(trial.sent.map(({ request }) => request.GetName())).toEqual([
    'MobileSendReportData',
    'MobileSendReportData',
    'MobileSendSignature',
  ]);
  expect(Object.keys(trial.sent[0].localChanges!['ReportData'])).toHaveLength(4);
});

it('shows and stores a report in which the server has left out what an empty page or group would hold', () => {
  const pages = [
    { title: '' },
    { title: '', items: [{ type: 'group', title: 'Later' }, ...form.pages[0].items] },
  ];
  const report = convert(ofCall, {
    TemplatePellForm: JSON.stringify({ title: '', pages }),
  }) as ConvertedReport;
  service.updateReportData({ Name: 'x' }, ofCall, context, report);
  expect(service.savedValues(ofCall, context, report)).toMatchObject({ Name: 'x' });
});

it('sends without a form what was filled in here alone', async () => {
  const report = convert(ofCall) as ConvertedReport;
  const withoutForm = { ...report, pellForm: null };
  trial.hold('ReportData', { NR: 1, CallNo: 17, Type: ofCall, Name: 'Name', Value: 'from the office' });
  await service.saveAndSendChanges(ofCall, context, withoutForm);
  expect(trial.sent).toEqual([]);
  service.updateReportData({ Name: 'x' }, ofCall, context, report);
  await service.saveAndSendChanges(ofCall, context, withoutForm);
  expect(trial.sent).toHaveLength(1);
});

it.each([
  ['pages that are none', { TemplatePellForm: '{"title":"","pages":[null]}' }],
  [
    'an unknown item',
    { TemplatePellForm: '', TemplateXml: '<report><page title=""><x id="a"/></page></report>' },
  ],
  ['rows that are none', { TemplateDataItems: '[{}]' }],
])('has no report for a template with %s', (_what, fields) => {
  expect(convert(ofCall, fields)).toEqual(new Error('reporting_no_report_template_message'));
});
