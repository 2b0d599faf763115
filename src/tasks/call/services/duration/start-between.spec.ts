/*
 * Checks that a chosen clock time is moved by a day, or clamped, until it lies between 23:30 on
 * the 5th and 00:15 on the 6th.
 */
import { startBetween } from './start-between';

const at = (day: number, hours: number, minutes: number) => new Date(2024, 2, day, hours, minutes);

it.each([
  ['just now', at(6, 0, 10), at(6, 0, 10)],
  ['before midnight', at(6, 23, 45), at(5, 23, 45)],
  ['after midnight, on a service begun before', at(5, 0, 5), at(6, 0, 5)],
  ['when nobody was there', at(6, 12, 0), at(6, 0, 15)],
])('a start chosen %s is between the arrival and now', (_, chosen, start) => {
  expect(startBetween(chosen, at(5, 23, 30), at(6, 0, 15))).toEqual(start);
});
