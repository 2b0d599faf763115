/*
 * Plays the saving, sending and synchronising of report rows against a model server in virtual
 * time, and checks which rows the phone still holds afterwards. Rows with negative numbers are the
 * technician's own, those with positive numbers stand for the server's. The types 1 and 2 keep two
 * reports of the same call apart.
 */
import { TestBed } from '@angular/core/testing';
import type { ReportData } from '../../core/entities/entity-types';
import { ANSWER_HANDLERS } from '../../sync/answers/answer-handler';
import { RecordDrafts } from '../../sync/data/record-drafts';
import { ModelServer } from '../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../sync/queue/trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from '../../sync/queue/trials/virtual-time.fixture';
import { ReportVersions } from '../data/report-versions';
import { ReportDataAnswers } from './report-data-answers';

const report = { CallNo: 5, Type: 1 };
const payload = { CallNr: 5, ReportType: 1 };

let server: ModelServer;
let phone: Phone;

beforeEach(async () => {
  useVirtualTime();
  server = new ModelServer();
  server.put('Task', 5, {});
  phone = new Phone(server);
  phone.providers.push({
    provide: ANSWER_HANDLERS,
    useValue: { MobileSendReportData: async () => ReportDataAnswers },
  });
  await start();
});

afterEach(() => {
  phone.kill();
  useRealTime();
});

async function start(): Promise<void> {
  await phone.startAnew();
  // Injected right at the start, so that the service exists before any rows come in.
  TestBed.inject(ReportDataAnswers);
}

async function synchronise(): Promise<void> {
  await phone.queue.forceSync();
  await pass(seconds(5));
}

const row = (NR: number, Type: number, Value = '') =>
  ({ NR, CallNo: 5, Type, Name: 'Remark', Value, Modified: new Date() }) as ReportData;
const numbers = () => phone.data.getAllEntityItems('ReportData').map(({ NR }) => NR);

it('keeps the rows of a report until a synchronisation has brought those of the server', async () => {
  phone.data.upsert('ReportData', [row(-3, 2)]);
  await phone.send('MobileSendReportData', phone.data.upsert('ReportData', [row(-1, 1), row(-2, 1)]), {
    payload,
  });
  await pass(seconds(5));
  expect(server.arrived.at(-1)).toBe('MobileData');
  // The send is answered and a synchronisation has run, but no row of the server is there yet, so
  // the sent ones stay.
  expect(numbers()).toEqual([-3, -1, -2]);

  phone.data.upsert('ReportData', [row(70, 1), row(71, 2)]);
  await synchronise();
  // Row 70 takes the place of -1 and -2. Row -3 stays beside 71, because that report was never
  // sent.
  expect(numbers()).toEqual([70, 71, -3]);

  // Saved once more: the server's rows are those of the first time until it says otherwise.
  await phone.send('MobileSendReportData', phone.data.upsert('ReportData', [row(-4, 1)]), { payload });
  await pass(seconds(5));
  await synchronise();
  // Row 70 was there before this send and so doesn't replace -4; only the new row 72 below does.
  expect(numbers()).toContain(-4);
  phone.data.upsert('ReportData', [row(72, 1)]);
  await synchronise();
  expect(numbers()).not.toContain(-4);

  // What the server has never had is the technician's own after a logout, too.
  TestBed.inject(ReportDataAnswers).forget();
  expect(TestBed.inject(RecordDrafts).namedIds('ReportData')).toEqual([-3]);
});

it('gives way to a later report of the office, unless that is only his own of before', async () => {
  const bring = async (NR: number, Value: string) => {
    phone.data.upsert('ReportData', [row(NR, 1, Value)]);
    await synchronise();
  };
  const save = (NR: number, Value: string) => {
    phone.data.draftNew('ReportData', [row(NR, 1, Value)], [['Task', 5]]);
    TestBed.inject(ReportVersions).noteSaved(report);
  };
  await bring(70, 'first');
  save(-1, 'second');
  await phone.send('MobileSendReportData', { ReportData: { '-1': {} } }, { payload });
  await pass(seconds(5));
  // The sent draft goes, and a correction that is not sent yet takes its place.
  phone.data.delete('ReportData', [-1]);
  save(-2, 'corrected');
  await bring(70, 'second');
  // What came is 'second', the text he had sent himself, so it doesn't count as later than -2.
  expect(numbers()).toEqual([70, -2]);

  // After a restart or a logout the server's rows come anew.
  await start();
  await bring(71, 'second');
  expect(numbers()).toEqual([71, -2]);
  await bring(71, 'of a colleague');
  // This text was never his, so the unsent correction gives way.
  expect(numbers()).toEqual([71]);
});
