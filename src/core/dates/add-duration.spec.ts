/*
 * Checks adding durations to a date and counting the whole units between two dates.
 */
import { addDuration } from './add-duration';
import { daysBetween, secondsBetween } from './differences';

/**
 * The last day of January shows that a month later is cut to 29 February.
 */
const start = new Date(2024, 0, 31, 10);

it.each([
  ['PT1H30M', new Date(2024, 0, 31, 11, 30)],
  ['P1M', new Date(2024, 1, 29, 10)],
  ['P1Y2W3DT4H5M6.5S', new Date(2025, 1, 17, 14, 5, 6, 500)],
  ['PT-5M', new Date(2024, 0, 31, 9, 55)],
  [' PT5M\n', new Date(2024, 0, 31, 10, 5)],
  [1500, new Date(2024, 0, 31, 10, 0, 1, 500)],
  [0, start],
])('adds %s', (duration, later) => {
  expect(addDuration(start, duration)).toEqual(later);
});

// Designators without a number, or numbers without one, give null, not the unchanged date.
it.each(['P', 'PT', '1H', 'PT1X', '', null, undefined, Number.NaN, Infinity])(
  'adds nothing for %s',
  (duration) => {
    expect(addDuration(start, duration)).toBeNull();
  },
);

it('counts whole units from the earlier time to the later one', () => {
  expect(secondsBetween(start, new Date(start.getTime() + 59_900))).toBe(59);
  expect(secondsBetween(new Date(start.getTime() + 59_900), start)).toBe(-59);
  // From 10:00 to 9:00 two days later is 47 hours, one whole day.
  expect(daysBetween(start, new Date(2024, 1, 2, 9))).toBe(1);
});
