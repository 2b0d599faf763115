import { TestBed } from '@angular/core/testing';
import type { ReportData } from '../../core/entities/entity-types';
import { ANSWER_HANDLERS } from '../../sync/answers/answer-handler';
import { RecordDrafts } from '../../sync/data/record-drafts';
import { ModelServer } from '../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../sync/queue/trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from '../../sync/queue/trials/virtual-time.fixture';
import { ReportDataAnswers } from './report-data-answers';

it('keeps the rows of a report until a synchronisation has brought those of the server', async () => {
  useVirtualTime();
  const server = new ModelServer();
  server.put('Task', 5, {});
  const phone = new Phone(server);
  phone.providers.push({
    provide: ANSWER_HANDLERS,
    useValue: { MobileSendReportData: async () => ReportDataAnswers },
  });
  void phone.start();
  await pass(seconds(3));
  const row = (NR: number, Type: number) =>
    ({ NR, CallNo: 5, Type, Name: 'Remark', Modified: new Date() }) as ReportData;
  const numbers = () => phone.data.getAllEntityItems('ReportData').map(({ NR }) => NR);
  phone.data.upsert('ReportData', [row(-3, 2)]);
  await phone.send('MobileSendReportData', phone.data.upsert('ReportData', [row(-1, 1), row(-2, 1)]));
  await pass(seconds(5));
  expect(server.arrived.at(-1)).toBe('MobileData');
  expect(numbers()).toEqual([-3, -1, -2]);

  phone.data.upsert('ReportData', [row(70, 1), row(71, 2)]);
  await phone.queue.forceSync();
  await pass(seconds(5));
  expect(numbers()).toEqual([70, 71, -3]);

  // Saved once more: the server's rows are those of the first time until it says otherwise.
  await phone.send('MobileSendReportData', phone.data.upsert('ReportData', [row(-4, 1)]));
  await pass(seconds(5));
  await phone.queue.forceSync();
  await pass(seconds(5));
  expect(numbers()).toContain(-4);
  phone.data.upsert('ReportData', [row(72, 1)]);
  await phone.queue.forceSync();
  await pass(seconds(5));
  expect(numbers()).not.toContain(-4);

  // What the server has never had is the technician's own after a logout, too.
  TestBed.inject(ReportDataAnswers).forget();
  expect(TestBed.inject(RecordDrafts).namedIds('ReportData')).toEqual([-3]);
  phone.kill();
  useRealTime();
});
