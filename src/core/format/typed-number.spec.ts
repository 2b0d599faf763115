/*
 * Holds numbersIn and the functions built on it to the same readings of typed text. The first
 * table gives every candidate per language, likelier first, and readTypedNumber must refuse
 * wherever there are two. The later tables cover the limit on decimals, the way back from
 * writeNumber, and the examples that clearNumbersFor offers.
 */
import { clearNumbersFor, numbersIn, readTypedNumber, writeNumber } from './typed-number';

const languages = ['en-GB', 'de-DE', 'pl-PL'];

it.each<[text: string, english: readonly number[], german?: readonly number[], polish?: readonly number[]]>([
  ['1200', [1200]],
  ['12.5', [12.5]],
  ['-12,50', [-12.5]],
  ['−3', [-3]],
  ['+,5', [0.5]],
  // The language's own sign begins decimals. The other one may part thousands, or be the only one on the keys.
  ['1,013', [1013, 1.013], [1.013], [1.013]],
  ['-1.013', [-1.013], [-1013, -1.013], [-1.013, -1013]],
  ['123,456 €', [123456, 123.456], [123.456], [123.456]],
  ['1 200', [1200]],
  ['1,200.50', [1200.5]],
  ['1.200.000,5', [1_200_000.5]],
  // No thousands begin with a zero or have four digits.
  ['0,125', [0.125]],
  ['1234,567', [1234.567]],
  ['1,2000', [1.2]],
  // As prices are written.
  ['12,50 €', [12.5]],
  ['€1,200.00', [1200]],
  ['12,50 EUR', [12.5]],
  ['12,-', [12]],
  ['12,– €', [12]],
  // On the way to 12.5.
  ['12.', [12]],
  ['12 50', []],
  ['1,200,50', []],
  ['1.2.3', []],
  ['2 x 5', []],
  ['5-', []],
  ['fifty', []],
  ['€', []],
  [',', []],
  ['', []],
])('reads %j', (text, english, german = english, polish = english) => {
  // A row that leaves out German or Polish expects the English reading there too.
  const expected = [english, german, polish];
  expect(languages.map((language) => numbersIn(text, language))).toEqual(expected);
  // Derived from the candidates: none gives null, one gives itself, two give null.
  expect(languages.map((language) => readTypedNumber(text, language))).toEqual(
    expected.map(([number = null, other]) => (other ? null : number)),
  );
});

// The limit settles only a sign that could part thousands: German "1.000" is 1000 with at most two
// decimals, but null with three. It rejects no decimals, so "2.5" stays 2.5 even with a limit of
// 0.
it.each<[typed: string, mostDecimals: number, english: number | null, german: number | null]>([
  ['1,000', 0, 1000, 1],
  ['1.000', 2, 1, 1000],
  ['1.000', 3, 1, null],
  ['2.5', 0, 2.5, 2.5],
])('reads %j where %d decimals are the most', (text, mostDecimals, ...expected) => {
  const read = ['en-GB', 'de-DE'].map((language) => readTypedNumber(text, language, mostDecimals));
  expect(read).toEqual(expected);
});

// Slovenian writes U+2212 as its minus, which numbersIn must turn into a hyphen before its
// patterns can match.
it.each<[number, string, string]>([
  [1200.5, 'de-DE', '1200,5'],
  [1200.5, 'en-GB', '1200.5'],
  [0.125, 'de-DE', '0,125'],
  [1.234, 'de-DE', '1,234'],
  [-5, 'sl-SI', '−5'],
])('writes %d in %s as %j, and reads it again', (number, language, text) => {
  expect(writeNumber(number, language)).toBe(text);
  expect(readTypedNumber(text, language)).toBe(number);
});

// 1.013 in German is first written "1.013", which is still ambiguous, so a zero is added; "1.25"
// has two decimals and needs none. Unreadable text gets the fixed examples in the language's own
// sign.
it.each([
  ['1.250', 'de-DE', '1250 / 1.25'],
  ['1.013 €', 'de-DE', '1013 / 1.0130'],
  ['1,013', 'en-GB', '1013 / 1,0130'],
  ['fifty', 'de-DE', '1200 / 2,5'],
])('says how to write %j in %s, with the keys that there are', (typed, language, examples) => {
  expect(clearNumbersFor(typed, language)).toBe(examples);
});
