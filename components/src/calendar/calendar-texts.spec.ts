import { dayLabel, monthLabel } from './calendar-texts';

const wednesday = new Date(2025, 6, 2);

it.each([
  [110, 'en', 'We', '02'],
  [111, 'en', 'Wed', '02/07/2025'],
  [190, 'de', 'Mi', '02.07.2025'],
  [191, 'en', 'Wednesday', '2 July 2025'],
  [50, 'de', 'Mi', '02'],
  // Wednesday and Saturday both begin with "Sz".
  [50, 'hu', 'Sze', '02'],
])('writes over a column of %d pixels in %s: %s %s', (width, language, title, subtitle) => {
  expect(dayLabel(wednesday, width, language)).toMatchObject({ title, subtitle });
});

it('names both months of a week that has two', () => {
  expect(monthLabel([wednesday], 'en')).toBe('Jul');
  expect(monthLabel([new Date(2025, 5, 30), wednesday], 'en')).toBe('Jun / Jul');
});
