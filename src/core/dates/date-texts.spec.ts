import { currentDateLocaleCode, setDateLocale } from './date-locale';
import { autoFormatDate, formatRelativeDistance, formatWithLocale } from './date-texts';
import { toLocalIsoMinutes, toLocalIsoSeconds } from './iso-texts';
import { describeInTimeZones } from './time-zones.fixture';

afterEach(() => setDateLocale('en'));

describeInTimeZones('date texts', () => {
  it.each([
    ['2024-05-07', '07/05/2024'],
    ['2024-05-07T15:30', '07/05/2024, 15:30'],
    ['15:30', '15:30'],
    ['2024-05', '2024-05'],
    ['2024-02-31', '2024-02-31'],
    [17, 17],
  ])('shows %j as %j', (value, shown) => {
    expect(autoFormatDate(value)).toBe(shown);
  });

  it('reads back what goes to the server', () => {
    const date = new Date(2024, 2, 5, 14, 7, 9);
    expect(toLocalIsoSeconds(date)).toMatch(/^2024-03-05T14:07:09[+-]\d\d:00$/);
    expect(new Date(toLocalIsoSeconds(date))).toEqual(date);
    expect(toLocalIsoMinutes(date)).toBe('2024-03-05T14:07');
  });
});

it('writes dates in the language set, in British English where there is no such language', async () => {
  const date = new Date(2024, 4, 17);
  expect(formatWithLocale(date, 'PPPP')).toBe('Friday, 17 May 2024');
  await setDateLocale('it');
  await setDateLocale('de');
  expect(formatWithLocale(date, 'PPPP')).toBe('Freitag, 17. Mai 2024');
  expect(formatRelativeDistance(date, new Date(2024, 4, 16))).toBe('in 1 Tag');
  expect(formatWithLocale(date, 'EEEE', 'it')).toBe('venerdì');
  await setDateLocale('zh');
  expect(currentDateLocaleCode()).toBe('zh');
  expect(formatWithLocale(date, 'P')).toBe('17/05/2024');
});
