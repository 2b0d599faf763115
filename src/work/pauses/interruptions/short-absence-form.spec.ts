/*
 * Checks the pure functions of the form against fixed dates: the bound for the begin, the limits
 * of a report, and how a day and a time are joined. Several cases lie around midnight, where a
 * time alone does not tell its day.
 */
import type { TourData } from '../../../core/entities/entity-types';
import {
  changeTime,
  getEarliestBegin,
  interruptionToModalData,
  isOutOfLimits,
  modalDataToModalReturn,
  newModalData,
} from './short-absence-form';

/**
 * Months count from 0, so these are days in March, the 5th unless another is given.
 */
const at = (hour: number, minute = 0, day = 5) => new Date(2024, 2, day, hour, minute);
/**
 * The date in `Begin` plays no part: its 7:45 is put on the day of `Departure`.
 */
const tour: TourData = { Nr: 7, Begin: new Date(1970, 0, 1, 7, 45), Departure: at(8) };

it.each<[string, Date, Date | null, TourData | null, Date | null]>([
  ['the end of the last call', at(10), at(9), tour, at(9)],
  ['the begin of the tour for an earlier one', at(8, 30), at(9), tour, at(7, 45)],
  ['nothing for an absence of another day', at(14, 0, 4), null, tour, null],
  ['nothing where the tour has no times', at(8, 30), at(9), { Nr: 7 }, null],
  ['nothing without a tour', at(10), null, null, null],
])('bounds the begin by %s', (_, begin, minimum, ofTour, expected) => {
  expect(getEarliestBegin(begin, minimum, ofTour)).toEqual(expected);
});

// The case after midnight passes because full dates are compared: 00:30 on the 6th comes after
// 23:10 on the 5th.
it.each([
  [
    'a begin before the last call was done',
    at(10, 15),
    at(10, 45),
    { earliest: at(10, 30), latest: null },
    true,
  ],
  ['a begin at that minute', at(10, 30), at(10, 45), { earliest: at(10, 30, 4), latest: null }, false],
  [
    'a begin after midnight, when the last call was done before it',
    at(0, 30, 6),
    at(1, 15, 6),
    { earliest: at(23, 10), latest: at(1, 20, 6) },
    false,
  ],
  ['an end that is too late', at(10), at(11, 16), { earliest: null, latest: at(11, 15) }, true],
  ['an end just in time', at(10), at(11, 15), { earliest: null, latest: at(11, 15) }, false],
])('judges %s', (_, begin, end, limits, expected) => {
  expect(isOutOfLimits(begin, end, limits)).toBe(expected);
});

it('knows the night in which a planned absence lies, also when its time is corrected', () => {
  const night: TourData = { Nr: 7, Begin: new Date(1970, 0, 1, 22), End: new Date(1970, 0, 1, 6) };
  const planned = { NR: 900, Date: at(0), Start: at(0, 30, 6), Duration: 45 };
  const data = interruptionToModalData(planned, night);
  expect(data).toMatchObject({ date: at(0, 0, 6), begin: at(0, 30, 6) });
  // Both times are given on the 6th, yet 23:50 lands on the 5th: the planned 00:30 belongs to the
  // night that began on the 5th, and each time is placed within that night.
  const changed = [at(23, 50, 6), at(1, 0, 6)].map((time) => changeTime(data, time, night).begin);
  expect(changed).toEqual([at(23, 50), at(1, 0, 6)]);
});

it('joins the day of one field with the time of the other', () => {
  // Of `begin` only the 14:20 survives; its 17th gives way to the 5th in `date`.
  const data = { ...newModalData(at(9)), date: at(0), begin: at(14, 20, 17), typeNr: 7 };
  const expected = { nr: 0, timeStamp: at(14, 20), duration: 30, text: '', interruptionTypeNo: 7 };
  expect(modalDataToModalReturn(data, true)).toEqual({ ...expected, confirmation: true });
});
