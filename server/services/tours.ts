import type { RecordStore } from '../records/record-store';
import type { WireRecord } from '../records/wire-record';

/** The first tour that an engineer has on a day. */
export function findTour(
  records: RecordStore,
  engineerNr: number,
  day: Date,
): WireRecord<'TourData'> | undefined {
  return records
    .all('TourData')
    .find(
      ({ EngineerNr, Date: date }) =>
        EngineerNr === engineerNr && date != null && new Date(date).toDateString() === day.toDateString(),
    );
}
