/*
 * Checks which days each view covers and where turning leads, all from one Sunday afternoon.
 */
import { type CalendarView, daysInView, turnedDate } from './calendar-days';

/**
 * Months count from 0, so this is March 29. A week that starts on Monday reaches six days back, to
 * March 23.
 */
const sunday = new Date(2026, 2, 29, 15, 20);

it.each<[CalendarView, string, string]>([
  ['day', '3/29', '3/29'],
  ['threeDays', '3/29', '3/31'],
  ['workweek', '3/23', '3/27'],
  ['week', '3/23', '3/29'],
  ['month', '3/29', '4/28'],
])('shows a %s from %s to %s', (view, first, last) => {
  const days = daysInView(view, sunday);
  expect(days.every((day) => day.getHours() === 0)).toBe(true);
  expect([days[0], days[days.length - 1]].map((day) => `${day.getMonth() + 1}/${day.getDate()}`)).toEqual([
    first,
    last,
  ]);
});

it('turns whole weeks and keeps the time of day', () => {
  expect(turnedDate('workweek', sunday, 1)).toEqual(new Date(2026, 3, 5, 15, 20));
  expect(turnedDate('threeDays', sunday, -1)).toEqual(new Date(2026, 2, 26, 15, 20));
});
