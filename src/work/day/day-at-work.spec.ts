/*
 * Pins down the minute at which a day at work turns into the next, and the calendar day on which a
 * tour's breaks fall. Both rest on the tour's begin and end, but only the turn of the day is
 * capped at four hours after the end.
 */
import { asSetDate } from '../../core/dates/date-tests';
import type { TourData } from '../../core/entities/entity-types';
import { isOnDayOf, momentOfTour, workingDayOf } from './day-at-work';

const timeOfDay = (hours: number) => asSetDate(new Date(1970, 0, 1, hours));
const at = (day: number, hours: number, minutes = 0) => new Date(2024, 2, day, hours, minutes);
const tour = (begin: number, end: number): TourData => ({
  Nr: 7,
  Date: at(5, 0),
  Begin: timeOfDay(begin),
  End: timeOfDay(end),
});

const [byDay, late, untilMidnight, byNight] = [tour(8, 17), tour(14, 22), tour(15, 0), tour(22, 6)];

// The night ends at 6:00 and has 16 hours off; half of that is cut to 4, so the turn is at 10:00.
// From 1:00 to 7:00 there are 6 hours off, and half of them leads to 4:00 without the cap.
it.each([
  ['a day, not before midnight', byDay, at(6, 0)],
  ['a late shift', late, at(6, 2)],
  ['a shift until midnight', untilMidnight, at(6, 4)],
  ['a night', byNight, at(6, 10)],
  ['a long day, half-way to the next begin', tour(7, 1), at(6, 4)],
  ['a tour without hours', { Nr: 7, Date: at(5, 0) }, at(6, 0, 30)],
])('ends four hours after its tour at the latest: %s', (_, ofTour, end) => {
  const lastMinute = new Date(+end - 60_000);
  expect([lastMinute, end].map((moment) => workingDayOf(moment, ofTour))).toEqual([at(5, 0), at(6, 0)]);
  expect([lastMinute, end].map((moment) => isOnDayOf(ofTour, moment))).toEqual([true, false]);
});

it('has begun at its midnight: the evening’s work can be looked at in the morning', () => {
  // At 9:00 on the 5th the working day is still the 4th, as the turn is at 10:00; the calendar day
  // makes it true.
  expect([at(4, 23), at(5, 0), at(5, 9)].map((moment) => isOnDayOf(byNight, moment))).toEqual([
    false,
    true,
    true,
  ]);
});

// Without the cap the night turns at 14:00, so 7:00 moves to the next day and 21:00 does not. 25
// hours lie beyond the turn and reach the next day by themselves.
it.each([
  ['by day', byDay, 12, at(5, 12)],
  ['before a day’s work', byDay, 6, at(5, 6)],
  ['after a late shift', late, 0.25, at(6, 0, 15)],
  ['before midnight', byNight, 23, at(5, 23)],
  ['after midnight', byNight, 1, at(6, 1)],
  ['after a night’s work', byNight, 7, at(6, 7)],
  ['before a night’s work', byNight, 21, at(5, 21)],
  ['after midnight, counted on', byNight, 25, at(6, 1)],
])('finds a break %s', (_, ofTour, hours, moment) => {
  expect(momentOfTour(ofTour, hours * 60)).toEqual(moment);
});
