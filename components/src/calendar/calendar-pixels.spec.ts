/*
 * Checks the conversion of times into pixels, including its rounding.
 */
import { pixelsOf, pixelsToTime, px } from './calendar-pixels';

it('measures hours in whole pixels', () => {
  expect(px(pixelsToTime(new Date(2025, 6, 2, 0, 0), 32))).toBe('0');
  // 510 minutes at 32 pixels an hour give 272; the seconds are dropped.
  expect(px(pixelsToTime(new Date(2025, 6, 2, 8, 30, 59), 32))).toBe('272px');
  // In Europe the clocks change in that night.
  expect(pixelsToTime(new Date(2025, 2, 30, 8, 30), 32)).toBe(272);
  expect(pixelsOf(30, 32)).toBe(16);
  // 12.5 is rounded up.
  expect(pixelsOf(30, 25)).toBe(13);
});
