/*
 * Checks the day on which a break's minutes fall. The night from 22:00 to 6:00 turns at 14:00,
 * half-way between the two, so 7:00 belongs to the 6th and 21:00 to the 5th; by day nothing moves.
 */
import { momentOfTour } from './moment-of-tour';

const timeOfDay = (hours: number) => new Date(1970, 0, 1, hours);
const at = (day: number, hours: number) => new Date(2024, 2, day, hours);

it.each([
  ['by day', 7, 16, 12, at(5, 12)],
  ['before a day’s work', 7, 16, 6, at(5, 6)],
  ['before midnight', 22, 6, 23, at(5, 23)],
  ['after midnight', 22, 6, 1, at(6, 1)],
  ['after a night’s work', 22, 6, 7, at(6, 7)],
  ['before a night’s work', 22, 6, 21, at(5, 21)],
  ['after midnight, counted on', 22, 6, 25, at(6, 1)],
])('finds a break %s', (_, begin, end, hours, moment) => {
  const tour = { Nr: 7, Date: at(5, 0), Begin: timeOfDay(begin), End: timeOfDay(end) };
  expect(momentOfTour(tour, hours * 60)).toEqual(moment);
});
