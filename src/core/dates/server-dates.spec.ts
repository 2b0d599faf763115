import { asSetDate, isSetDate, unsetDate } from './date-tests';
import { formatWithLocale } from './date-texts';
import { toLocalIsoSeconds } from './iso-texts';
import { normalizeServerDate, normalizeServerTime, parseDayMonthYear } from './server-dates';
import { describeInTimeZones } from './time-zones.fixture';

describeInTimeZones('server dates', () => {
  it.each([
    ['a time of day, by its clock', '1899-12-30T08:15:00+01:00', () => new Date(1970, 0, 1, 8, 15)],
    ['another day before 1970', '1899-06-01T10:00:00+02:00', () => new Date('1970-01-01T10:00:00+02:00')],
    ['a day before 1970 without time', '1899-06-01', () => new Date(1970, 0, 1)],
    ['a day without time', '2024-05-17', () => new Date(2024, 4, 17)],
    ['an instant', '2024-03-05T14:07:09+01:00', () => new Date(Date.UTC(2024, 2, 5, 13, 7, 9))],
    ['a time of day that was entered', '14:30', () => new Date(1970, 0, 1, 14, 30)],
    ['a date and time written day first', '05.07.2024 9:05', () => new Date(2024, 6, 5, 9, 5)],
    ['a day written day first', '05.07.2024', () => new Date(2024, 6, 5)],
  ])('reads %s', (_name, value, expected) => {
    expect(normalizeServerDate(value)).toEqual(expected());
    expect(normalizeServerTime(value)).toEqual(asSetDate(expected()));
  });

  const empty = [null, undefined, '', 'abc', '0001-01-01T00:00:00', '0001-01-01T00:00:00+01:00', unsetDate];
  it.each(empty)('finds neither a date nor a time in %j', (value) => {
    expect(normalizeServerDate(value)).toEqual(unsetDate);
    expect(normalizeServerTime(value)).toEqual(unsetDate);
    expect(normalizeServerTime(JSON.parse(JSON.stringify(normalizeServerTime(value))))).toEqual(unsetDate);
  });

  it.each(['1899-12-30T00:00:00', '1899-12-30T00:00:00+01:00'])(
    'takes %s for midnight only where it stands for a time of day',
    (value) => {
      expect(normalizeServerDate(value)).toEqual(unsetDate);
      expect(formatWithLocale(normalizeServerTime(value), 'HH:mm:ss')).toBe('00:00:00');
    },
  );

  it.each(['00:00', '01:00', '08:00', '23:00'])('keeps the time %s however it was stored', (text) => {
    const time = normalizeServerTime(`1899-12-30T${text}:00`);
    for (const stored of [time, JSON.parse(JSON.stringify(time)), toLocalIsoSeconds(time), text]) {
      const read = normalizeServerTime(stored);
      expect(isSetDate(read)).toBe(true);
      expect(formatWithLocale(read, 'HH:mm')).toBe(text);
    }
  });

  it.each([
    ['17.05.2024', [2024, 4, 17]],
    ['17/5/24', [2024, 4, 17]],
    ['17-05-2024', [2024, 4, 17]],
    ['05.07.2024, 14:30', [2024, 6, 5]],
    ['31.12.99', [2099, 11, 31]],
    ['2024-05-17', [2024, 4, 17]],
    ['2024-05-17T00:00:00+05:00', [2024, 4, 17]],
    ['2024-05-17T00:00:00.000Z', [2024, 4, 17]],
    ['12/31/2024', [2024, 11, 31]],
  ])('reads the day %s', (text, [year, month, day]) => {
    expect(parseDayMonthYear(text)).toEqual(new Date(year, month, day));
  });

  it('keeps a day that was stored as JSON', () => {
    for (const day of [new Date(2024, 4, 17), new Date(2024, 11, 1)]) {
      expect(parseDayMonthYear(JSON.parse(JSON.stringify(day)))).toEqual(day);
    }
  });

  it.each([
    '1899-06-01',
    '1899-12-30T00:00:00',
    '0001-01-01T00:00:00',
    '31.02.2024',
    'abc',
    '',
    null,
    5,
    unsetDate,
  ])('finds no day in %j', (value) => expect(parseDayMonthYear(value)).toBeNull());

  it('cuts a date to its day', () => {
    expect(parseDayMonthYear(new Date(2024, 4, 17, 13, 30))).toEqual(new Date(2024, 4, 17));
  });
});
