import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '../localisation/localization.service';
import { CurrencyFormatter } from './currency-formatter';
import { DateFormatter } from './date-formatter';
import { DistanceFormatter } from './distance-formatter';
import { DurationFormatter } from './duration-formatter';
import { NumberFormatter } from './number-formatter';

const texts: Record<string, string> = {
  global_time_seconds_abbrev: 's',
  global_time_minutes_abbrev: 'min',
  global_time_hours_abbrev: 'h',
  global_measurement_miles_abbrev: 'mi',
  global_measurement_kilometer_abbrev: 'km',
};

let locale: string;

beforeEach(() => {
  locale = 'en-GB';
  const useValue = { translate: (key: string) => texts[key], getFormattingLocale: () => locale };
  TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue }] });
});

it.each([
  [0, '0 min'],
  [0.5, '0 min'],
  [-5, '0 min'],
  [59, '59 min'],
  [60, '1 h'],
  [135, '2 h 15 min'],
  [65 * 60, '65 h'],
])('writes %d minutes as %s', (minutes, text) => {
  expect(TestBed.inject(DurationFormatter).formatMinutes(minutes)).toBe(text);
});

it.each([
  [3725, '1 h 2 min 5 s'],
  [90.5, '1 min 30.5 s'],
  [61 * 3600, '61 h'],
])('writes %d seconds as %s', (seconds, text) => {
  expect(TestBed.inject(DurationFormatter).formatSeconds(seconds)).toBe(text);
});

it('writes distances in kilometres unless miles are asked for', () => {
  const distances = TestBed.inject(DistanceFormatter);
  expect(distances.formatDistance(1500)).toBe('1.5 km');
  expect(distances.formatDistance(1500, 'mi')).toBe('0.9 mi');
  expect(distances.getMeters(2, 'mi')).toBeCloseTo(3218.688);
});

it('follows the language', () => {
  const date = new Date(2024, 4, 7, 15, 5);
  const inLanguage = () => [
    TestBed.inject(NumberFormatter).formatDecimal(1234.5),
    TestBed.inject(CurrencyFormatter).formatCurrency('9.5').replace(/\s/g, ' '),
    TestBed.inject(DateFormatter).formatDateTimeShort(date),
    TestBed.inject(DateFormatter).formatTimeFromTo(date, date),
  ];
  expect(inLanguage()).toEqual(['1,234.5', '€9.50', '07/05/24, 15:05', '15:05 - 15:05']);
  locale = 'de-DE';
  expect(inLanguage()).toEqual(['1.234,5', '9,50 €', '07.05.24, 15:05', '15:05 - 15:05']);
});

it('has no text for what is no number and no date', () => {
  expect(TestBed.inject(NumberFormatter).formatDecimal('abc')).toBe('');
  expect(TestBed.inject(DateFormatter).formatDate(new Date(Number.NaN))).toBe('');
});
