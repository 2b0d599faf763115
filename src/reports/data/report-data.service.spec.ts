/*
 * Tests how ReportDataService stores, reads back and sends the reports of a call. Before each test
 * a new trial gets task 17, whose ReportTemplateNo matches the template that convert holds as NR
 * 1. The usual course is to convert, save, and then read savedValues or look at trial.sent.
 */
import { TestBed } from '@angular/core/testing';
import type { ReportData, ReportTemplateData, Task } from '../../core/entities/entity-types';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { SetActiveResource } from '../../state/app/app.actions';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { MobileSendReportDataRequest } from '../../sync/messages/documents/mobile-send-report-data';
import { RequestQueue } from '../../sync/queue/request-queue';
import type { RequestQueueItem } from '../../sync/queue/request-queue-item';
import type { ConvertedReport } from '../templates/converted-report';
import { ReportTemplateConverter } from '../templates/report-template-converter';
import { ReportDataService } from './report-data.service';

const { enumreporttype_call_report: ofCall, enumreporttype_customer_report: ofCustomer } = EnumReportType;
/**
 * Report gets 0/0 and the names follow as 1/1, 2/1, 3/1. Their parent must not be 0, or
 * writeReportRows would write them as structure rows too.
 */
const rowsFor = (...names: readonly string[]) =>
  ['Report', ...names].map((Name, at) => ({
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
  // The type is that of the held template only; the conversion below is made for the call report
  // in any case.
  trial.hold('ReportTemplateData', {
    NR: 1,
    Name: '',
    Type: type,
    TemplateErrors: '',
    TemplateXml: '',
    TemplatePellForm: JSON.stringify(form),
    TemplateDataItems: JSON.stringify(rowsFor('Name', 'Sign', 'Second')),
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
  // Four rows for each of the two reports: Report, Name, Sign and Second. The third save takes the
  // place of the first and adds none.
  expect(stored()).toHaveLength(8);
  // New numbers are drawn before the old rows are deleted, so that none is given out twice.
  expect(earlier.some(({ NR }) => stored().some((row) => row.NR === NR))).toBe(false);
  expect(service.savedValues(ofCall, context, report)).toMatchObject({ Name: 'second' });
  expect(service.savedValues(ofCustomer, context, report)).toMatchObject({ Name: 'other' });
});

it('looks through what waits to be sent once for a whole report, however long it is', () => {
  const report = convert(ofCall) as ConvertedReport;
  queue.toArray.mockClear();
  service.updateReportData({ Name: 'first' }, ofCall, context, report);
  expect(queue.toArray).toHaveBeenCalledTimes(1);
  // toRecords asks for all four numbers in one call, and they go down from -1 in the order of the
  // rows.
  expect(stored().map(({ NR }) => NR)).toEqual([-1, -2, -3, -4]);
});

it('sends a report together with the signatures that are there', async () => {
  const report = convert(ofCall) as ConvertedReport;
  const values = { Name: 'K. Brandt', Sign: '1;2;', Second: '' };
  for (const type of [ofCall, ofCustomer]) {
    service.updateReportData(values, type, context, report);
    await service.saveAndSendChanges(type, context, report);
  }
  // The call report brings no signature along although Sign is filled in; the customer report
  // brings one for Sign and none for the empty Second.
  expect(trial.sent.map(({ request }) => request.GetName())).toEqual([
    'MobileSendReportData',
    'MobileSendReportData',
    'MobileSendSignature',
  ]);
  expect(Object.keys(trial.sent[0].localChanges!['ReportData'])).toHaveLength(4);
});

it('lets what nobody can change follow the call until the report is signed or sent', async () => {
  const error = '=context.task.customText3';
  const items = [
    { type: 'numberInput', id: 'Error', readonly: true, defaultValue: '=number(context.task.customText3)' },
    { type: 'textInput', id: 'Unit', readonly: '=context.task.numericStatus > 2', defaultValue: error },
    { type: 'dateTimeInput', id: 'At', readonly: true, defaultValue: '=dateTime(now())' },
    { type: 'textInput', id: 'Free', defaultValue: error },
    { type: 'textInput', id: 'Later', readonly: "=values.Free == '1'", defaultValue: error },
    { type: 'signatureInput', id: 'Sign' },
  ];
  const fields = {
    TemplatePellForm: JSON.stringify({ title: '', pages: [{ title: '', items }] }),
    TemplateDataItems: JSON.stringify(rowsFor(...items.map(({ id }) => id))),
  };
  // Holds the call anew with another UserField3, which the expressions read as customText3, and
  // converts again, because the presets come from the layout of the report handed in.
  const measure = (UserField3: string) => {
    trial.hold('Task', { Nr: 17, Id: 'C-17', Status: 5, ReportTemplateNo: 1, UserField3 } as Task);
    return convert(ofCall, fields) as ConvertedReport;
  };
  const first = { Error: '1.5', Unit: '1.5', At: '2024-05-01T08:00', Free: '1.5', Later: '1.5', Sign: '' };
  const saved = (report: ConvertedReport) => service.savedValues(ofCall, context, report);

  service.updateReportData(first, ofCall, context, measure('1.5'));
  // Error and Unit follow from 1.5 to 2.5. At keeps its saved time although it is readonly; Free,
  // which can be edited, and Later, whose readonly depends on another field, stay as well.
  expect(saved(measure('2.5'))).toEqual({ ...first, Error: '2.5', Unit: '2.5' });
  service.updateReportData({ ...first, Sign: '1;2;' }, ofCall, context, measure('1.5'));
  // A single signature ends the following: presetsOf then gives an empty map, and 1.5 stays.
  expect(saved(measure('2.5'))).toEqual({ ...first, Sign: '1;2;' });

  service.updateReportData(first, ofCall, context, measure('1.5'));
  await service.saveAndSendChanges(ofCall, context, measure('3.5'));
  const { ReportData } = trial.sent[0].request as MobileSendReportDataRequest;
  // createRequests stores the presets before it reads the rows, so the server gets 3.5 where 1.5
  // was saved. The first value is that of the Report row.
  expect(ReportData?.map(({ Value }) => Value)).toEqual(['', '3.5', '3.5', first.At, '1.5', '1.5', '']);
  // isUnderWay looks for this ws with the CallNr and ReportType of the payload; the report then
  // counts as transmitted, and 4.5 no longer gets in.
  trial.queue.push({
    index: 0,
    item: { ws: 'MobileSendReportData', payload: trial.sent[0].payload } as RequestQueueItem,
  });
  expect(saved(measure('4.5'))).toEqual({ ...first, Error: '3.5', Unit: '3.5' });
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
  // A positive number makes this a row of the server; with no rows of the device and no form there
  // is nothing to send.
  trial.hold('ReportData', { NR: 1, CallNo: 17, Type: ofCall, Name: 'Name', Value: 'from the office' });
  await service.saveAndSendChanges(ofCall, context, withoutForm);
  expect(trial.sent).toEqual([]);
  service.updateReportData({ Name: 'x' }, ofCall, context, report);
  // The rows just saved have negative numbers and haven't arrived, which is enough to send them
  // without a form.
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
  // The error is returned, not thrown, so whoever converts has to tell it from a report.
  expect(convert(ofCall, fields)).toEqual(new Error('reporting_no_report_template_message'));
});
