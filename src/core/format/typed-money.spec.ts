/*
 * Runs readMoney under three languages to pin where it returns null instead of guessing, then
 * checks the text that writeMoney gives.
 */
import { readMoney, writeMoney } from './typed-money';

it.each<[text: string, english: number | null, german: number | null, polish: number | null]>([
  ['1200', 1200, 1200, 1200],
  ['12.5', 12.5, 12.5, 12.5],
  ['-12,50', -12.5, -12.5, -12.5],
  ['1,200', 1200, null, null],
  ['1.200', null, 1200, null],
  ['1 200', 1200, 1200, 1200],
  ['1,200.50', 1200.5, 1200.5, 1200.5],
  ['1.200.000,5', 1_200_000.5, 1_200_000.5, 1_200_000.5],
  // No thousands begin with a zero or have four digits.
  ['0,125', 0.125, 0.125, 0.125],
  ['1234,567', 1234.567, 1234.567, 1234.567],
  ['12 50', null, null, null],
  ['1,200,50', null, null, null],
  ['fifty', null, null, null],
  ['', null, null, null],
])('reads %j as money', (text, ...amounts) => {
  // A lone sign that could part thousands counts only if the language groups with it: "1,200" is
  // 1200 in English, but null in German and Polish.
  expect(['en-GB', 'de-DE', 'pl-PL'].map((locale) => readMoney(text, locale))).toEqual(amounts);
});

it('writes what it can read', () => {
  expect(writeMoney(1200.5, 'de-DE')).toBe('1200,5');
  expect(writeMoney(1200.5, 'en-GB')).toBe('1200.5');
});
