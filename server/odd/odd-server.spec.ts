/*
 * Tests the behaviour of a record store whose isOdd flag is set, together with the timed outages.
 * Most tests send a change through synchronise, as a device would, and look at what comes back for
 * that record. The outage test needs no store, since answerOutOfOrder depends on nothing but the
 * time passed in.
 */
import type { EntityRecord } from '../../src/core/entities/entity-slice';
import { demoRecords, demoTypes } from '../demo/demo-records';
import { RecordStore } from '../records/record-store';
import { synchronise } from '../records/synchronise';
import { answerOutOfOrder } from './answer-out-of-order';
import { changesFinishedCall } from './finished-calls';

describe('an odd server', () => {
  let records: RecordStore;

  // A new store for each test, because the tests change its records.
  beforeEach(() => {
    records = new RecordStore(demoRecords(new Date()), demoTypes);
    records.isOdd = true;
  });

  // Sends changes of one task and returns the items that the answer holds for it; an empty list
  // means that the record was not sent back.
  function send(id: number, changes: EntityRecord) {
    const request = { Local: String(id), Modified: '2099-01-01T00:00:00Z', Changes: { [id]: changes } };
    const view = { engineerNr: 5, language: 10, context: 'Default' } as const;
    const body = { ResourceId: 'R17', SyncContext: view.context, Entities: { Task: request } };
    const { items } = synchronise(body, view, records).Entities['Task'];
    return items.filter((item) => item['Nr'] === id);
  }

  it('keeps values in its own way', () => {
    const sent = { Comment: ' Key ', Info: '', PaymentTotalAmount: 12.345 };
    expect(send(17, sent)).toMatchObject([{ Comment: 'Key', Info: null, PaymentTotalAmount: 12.35 }]);
  });

  it('writes unset dates in all ways, and midnight only where it stands for none', () => {
    // Null marks a date as unset. The forms are dealt out in turn over the unset fields, so it
    // takes several of them to see each form.
    const [call] = send(17, {
      DateFrom: null,
      DateTo: null,
      TourDate: null,
      TimeFrame1Start: null,
      TimeFrame1End: null,
    });
    const written = (...fields: string[]) => new Set(fields.map((field) => call[field]));
    const midnight = '1899-12-30T00:00:00';
    // Comparing sets leaves open which field gets which form; only the three forms together are
    // required.
    expect(written('DateFrom', 'DateTo', 'TourDate', 'ReservationDate', 'PreContainerDate')).toEqual(
      new Set(['', '0001-01-01T00:00:00', midnight]),
    );
    // For a time of day, midnight would be a real value, so it may not stand for an unset one.
    expect(written('TimeFrame1Start', 'TimeFrame1End', 'TimeFrame2Start')).not.toContain(midnight);
  });

  it('passes over changes of finished calls', () => {
    // The status is set directly in the store, so the call is finished before the device's change
    // arrives.
    records.change('Task', 17, { Status: 6 });
    expect(send(17, { Comment: 'late' })).toEqual([]);
    expect(records.find('Task', 17)?.Comment).not.toBe('late');
    expect(changesFinishedCall('MobileSetCallState', { CallNr: 17 }, records)).toBe(true);
    // This message is not among those that change a call, so it does not count even though it
    // names the finished one.
    expect(changesFinishedCall('MobileSendReportData', { CallNr: 17 }, records)).toBe(false);
  });

  it('is out of order for a few seconds now and then', () => {
    // 270 seconds cover three periods of 90, and the last 6 seconds of each are an outage: 84 to
    // 89 give 500, 174 to 179 give 503, and 264 to 269 give the fault with status 200. The other
    // 252 seconds have no answer and count as undefined.
    const seconds = Array.from({ length: 270 }, (_, second) => answerOutOfOrder(second * 1000)?.status);
    const count = (status?: number) => seconds.filter((each) => each === status).length;
    expect([500, 503, 200, undefined].map(count)).toEqual([6, 6, 6, 252]);
  });
});
