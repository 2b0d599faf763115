import { describeInTimeZones } from './time-zones.fixture';
import { addTimeOfDay, startOfDayPlusMinutes, timeStringToDateOn } from './times-of-day';

describeInTimeZones('times of day', () => {
  /** The days on which the clocks change in Europe and in America, and one on which they don't. */
  const days = [
    [2024, 2, 31],
    [2024, 9, 27],
    [2024, 2, 10],
    [2024, 10, 3],
    [2024, 4, 17],
  ] as const;

  it.each(days)('stand on the clock on %i-%i-%i', (...day) => {
    const noon = new Date(...day, 12);
    const expected = new Date(...day, 8, 15);
    expect(startOfDayPlusMinutes(noon, 495)).toEqual(expected);
    expect(addTimeOfDay(new Date(...day), new Date(1970, 0, 1, 8, 15))).toEqual(expected);
    expect(timeStringToDateOn('08:15', noon)).toEqual(expected);
  });

  it('go on after midnight', () => {
    expect(startOfDayPlusMinutes(new Date(2024, 4, 17), 1500)).toEqual(new Date(2024, 4, 18, 1));
  });
});

it.each(['7:30', '07:30:00', '', null])('%j is no time text', (text) => {
  expect(timeStringToDateOn(text)).toBeNull();
});
