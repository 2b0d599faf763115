/*
 * Checks chooseTour and isLeftOver on plain records with a fixed time, without a store or
 * injection. The rows of both tables name only the fields that differ from today, a tour of 5
 * March from 8 to 16 o'clock.
 */
import type { Task, TourData } from '../../../core/entities/entity-types';
import { chooseTour, isLeftOver } from './choose-tour';

/** The status holds several flags at once. */
type TourFields = Partial<Omit<TourData, 'Status'>> & { Status?: number };

const now = new Date(2024, 2, 5, 10);
const day = (date: number) => new Date(2024, 2, date);
/**
 * Begin and End carry just the time of day; the day itself is in Date.
 */
const hour = (hours: number) => new Date(1970, 0, 1, hours);
const started = 16;
/**
 * 48 includes the 16 of a started tour, so an ended one has that flag too and must be ruled out by
 * its end.
 */
const ended = 48;

const today: TourFields = { Date: day(5), Begin: hour(8), End: hour(16) };

it('chooses last night’s tour for whoever begins after midnight, until it is over', () => {
  const night = { Begin: hour(22), End: hour(6) };
  const tours = [
    { Nr: 1, ...today },
    { Nr: 2, ...night, Date: day(5) },
    { Nr: 3, ...night, Date: day(4) },
  ] as TourData[];
  const at = (hours: number, minutes: number) =>
    chooseTour(tours, 0, new Date(2024, 2, 5, hours, minutes))?.Nr;
  // At 0:10 tour 3 began 2:10 hours ago, while tour 1 is 7:50 hours off and tour 2 21:50. At 6:00
  // tour 3 is over, and of the two from today the one at 8:00 comes first.
  expect([at(0, 10), at(6, 0)]).toEqual([3, 1]);
});

it('chooses the morning’s tour before last night’s stand-by that nobody needed, once it is nearer', () => {
  const standBy = { Nr: 1, Date: day(4), Begin: hour(18), End: hour(7) };
  const tours = [standBy, { Nr: 2, ...today }] as TourData[];
  const at = (hours: number) => chooseTour(tours, 0, new Date(2024, 2, 5, hours))?.Nr;
  // At midnight the stand-by's begin is 6 hours away and the morning's 8. At 5:00 it is 11 against
  // 3, so the stand-by loses although it lasts until 7:00.
  expect([at(0), at(5)]).toEqual([1, 2]);
});

// The jam's 64 lacks the started flag, so it is isTourPaused that keeps this tour from being left
// over.
it.each<[string, TourFields, Partial<Task>, boolean]>([
  ['yesterday’s that nobody began', { Date: day(4) }, {}, true],
  ['one that was put off until tomorrow', { Date: day(6) }, {}, true],
  ['today’s', {}, {}, false],
  ['one on which work has begun', { Date: day(4), Status: started }, {}, false],
  ['one in which a traffic jam began before work', { Date: day(4), Status: 64 }, {}, false],
  ['one with a call under way, where nobody reports the begin', { Date: day(4) }, { Status: 4 }, false],
])('tells whether a tour is left over: %s', (_, tour, call, expected) => {
  const record = { Nr: 7, ...today, ...tour } as TourData;
  expect(isLeftOver(record, [{ Nr: 17, TourNr: 7, Status: 2, ...call }], now)).toBe(expected);
});

// The number after the tours is the driver; 0 stands for none given and lets tours of any driver
// through. A current driver outweighs an earlier begin, and so do hours: a tour from 6 to 6 has
// none and loses to the one at 8.
it.each<[string, TourFields[], number, number | null]>([
  ['yesterday’s tour under way before today’s', [{}, { Date: day(4), Status: started }], 0, 2],
  ['none of another day that has not begun', [{ Date: day(4) }, { Date: day(6) }], 0, null],
  ['none that has ended', [{ Status: ended }], 0, null],
  ['none that is an absence', [{ Type: 1 }, { Type: 49 }], 0, null],
  ['the one begun first', [{ Status: started }, { Status: started, Begin: hour(7) }], 0, 2],
  ['the one that begins first', [{}, { Begin: hour(7) }, { Begin: hour(9) }], 0, 2],
  ['the one with a driver', [{ Begin: hour(7) }, { TourDriverCurrentNr: 7 }], 5, 2],
  ['the one with hours', [{ Begin: hour(6), End: hour(6) }, {}], 0, 2],
  ['the first of two alike', [{}, {}], 0, 1],
  ['none under way with another driver', [{ Status: started, TourDriverCurrentNr: 7 }], 5, null],
  ['one under way with the same driver', [{ Status: started, TourDriverCurrentNr: 5 }], 5, 1],
  ['one under way with no driver yet', [{ Status: started, TourDriverCurrentNr: 0 }], 5, 1],
])('chooses %s', (_, tours, driver, expected) => {
  // Nr is the position counted from 1, so the expected number tells which tour of the row wins.
  const records = tours.map((tour, at) => ({ Nr: at + 1, ...today, ...tour }));
  expect(chooseTour(records, driver, now)?.Nr ?? null).toBe(expected);
});
