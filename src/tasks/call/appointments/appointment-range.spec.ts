/*
 * Checks which moments are offered for a call, with days counted from the current one so that the
 * results hold on any date. The table varies the planned days under one time frame, from 8:30 to
 * 16:30; the cases after it vary the time frame or leave out the call.
 */
import { addDays, addHours, set, startOfToday } from 'date-fns';
import type { Task } from '../../../core/entities/entity-types';
import { appointmentRange } from './appointment-range';

const today = startOfToday();
/**
 * Only the time of day of a time frame counts, so its date can be any; the half hour shows that
 * minutes are kept too.
 */
const clock = (hours: number) => new Date(1970, 0, 1, hours, 30);
const at = (day: number, hours: number, minutes = 30) => set(addDays(today, day), { hours, minutes });

// Each row gives the days of the call, then from, to and max. Days that are over are moved up to
// today, and max lies 365 days after the last day: with a last day 5 days ahead it is day 370, at
// midnight.
it.each<[string, Partial<Task>, Date, Date, Date]>([
  [
    'in the past',
    { DateFrom: addDays(today, -9), DateTo: addDays(today, -2) },
    at(0, 8),
    at(0, 16),
    at(365, 0, 0),
  ],
  ['to come', { DateFrom: addDays(today, 2), DateTo: addDays(today, 5) }, at(2, 8), at(5, 16), at(370, 0, 0)],
  [
    'of an office one hour further west',
    { DateFrom: addHours(addDays(today, 2), 1), DateTo: addHours(addDays(today, 5), 1) },
    at(2, 8),
    at(5, 16),
    at(370, 0, 0),
  ],
  ['that are missing', {}, at(0, 8), at(0, 16), at(365, 0, 0)],
  [
    'that the server left empty',
    { DateFrom: new Date(0), DateTo: new Date(0) },
    at(0, 8),
    at(0, 16),
    at(365, 0, 0),
  ],
])('offers for a call with days %s', (_, days, from, to, max) => {
  const call = { Nr: 17, TimeFrame1Start: clock(8), TimeFrame1End: clock(16), ...days };
  expect(appointmentRange(call)).toEqual({ from, to, min: today, max });
});

it('ends on the next day when the time frame goes over midnight', () => {
  // 2:30 is earlier than 22:30, so the end moves on by one day. Without planned days both would
  // otherwise fall on today.
  const call = { Nr: 17, TimeFrame1Start: clock(22), TimeFrame1End: clock(2) };
  expect(appointmentRange(call)).toMatchObject({ from: at(0, 22), to: at(1, 2) });
});

it('opens on today for a call that nobody knows', () => {
  expect(appointmentRange(null)).toMatchObject({ from: today, to: today });
});

it('begins at midnight for a call whose times the server left empty, also where the epoch began at one', () => {
  const homeZone = process.env['TZ'];
  // Berlin was one hour ahead of UTC in 1970, so there new Date(0) reads as one o'clock. Taken for
  // a real time of day, it would move both moments to 01:00.
  process.env['TZ'] = 'Europe/Berlin';
  const { from, to } = appointmentRange({
    Nr: 17,
    TimeFrame1Start: new Date(0),
    TimeFrame1End: new Date(0),
  });
  // Midnight is worked out again here, because the shared constant was set before the zone
  // changed.
  expect([from, to]).toEqual([startOfToday(), startOfToday()]);
  process.env['TZ'] = homeZone;
});
