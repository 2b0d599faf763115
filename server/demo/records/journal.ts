import type { WireRecord } from '../../records/wire-record';
import type { DemoDays } from '../demo-days';

export type JournalEntry = Partial<WireRecord<'MobileWorkerJournalEntry'>>;

/** Kinds of entries, by the numbers that they travel with. */
const kinds = {
  preparation: 0,
  firstDrive: 1,
  waiting: 2,
  drive: 3,
  work: 5,
  overtime: 6,
  absence: 9,
  lastDrive: 10,
  followUp: 11,
  sum: 12,
};

type Stretch = readonly [kind: keyof typeof kinds, begin: string, minutes: number, more?: JournalEntry];

const school = {
  CallID: 'C-31',
  CustomerName: 'Grundschule am Anger',
  Address: 'Anger 21, 38999 Lindhofen',
};
const waterworks = {
  CallID: 'C-32',
  CustomerName: 'Wasserwerk Lindetal',
  Address: 'Talweg 2, 38999 Lindetal',
};
const pool = {
  CallID: 'C-33',
  CustomerName: 'Hallenbad Lindhofen',
  Address: 'Badgasse 12, 38999 Lindhofen',
};
const tourBreak = 1000;

const dayShift: readonly Stretch[] = [
  ['preparation', '07:30', 15],
  ['firstDrive', '07:45', 20, { ...school, PlannedDistance: 12400 }],
  ['work', '08:05', 100, school],
  ['drive', '09:45', 10, { ...waterworks, PlannedDistance: 5200 }],
  ['work', '09:55', 125, waterworks],
  ['absence', '12:00', 30, { AbsenceType: tourBreak }],
  ['work', '12:30', 180, waterworks],
  ['lastDrive', '15:30', 40, { PlannedDistance: 28600 }],
  ['followUp', '16:10', 15],
  ['sum', '07:30', 505, { PlannedDistance: 46200 }],
];
const eveningShift: readonly Stretch[] = [
  ['firstDrive', '18:10', 25, { ...pool, PlannedDistance: 17800 }],
  ['overtime', '18:35', 80, pool],
  ['waiting', '19:55', 10, pool],
  ['lastDrive', '20:05', 25, { PlannedDistance: 18100 }],
  ['sum', '18:10', 140, { PlannedDistance: 35900 }],
];

/** Yesterday had two tours. The day before nobody reported the closing time, and today is not over yet. */
export function journalEntries({ midnight, at }: DemoDays): readonly JournalEntry[] {
  const shift = (firstNr: number, day: number, TourNr: number, stretches: readonly Stretch[]) =>
    stretches.map(([kind, begin, Duration, more], index) => ({
      Nr: firstNr + index,
      JournalType: kinds[kind],
      TourNr,
      Editable: kind === 'sum',
      Date: midnight(day),
      Begin: at(begin, day),
      End: new Date(Date.parse(at(begin, day)) + Duration * 60_000).toISOString(),
      Duration,
      ...more,
    }));
  const notClosed = shift(301, -2, 1, dayShift);
  return [
    ...shift(101, -1, 1, dayShift),
    ...shift(201, -1, 2, eveningShift),
    ...notClosed.slice(0, -1),
    { ...notClosed.at(-1), Nr: 0 },
    ...shift(401, 0, 1, dayShift.slice(0, 2)).map((entry) => ({ ...entry, Nr: 0 })),
  ];
}
