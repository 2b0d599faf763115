/*
 * Runs expressions from source to value and compares the results, from rounding and text functions
 * to lists and dates. Errors come back from the run as their message, so failing rows expect a
 * text like any other. Separate tests cover the current time and the output for two locales.
 */
import { run } from '../typed.fixture';

// The rows with 24:00 show that the end of a day is read as the start of the next one, so the date
// moves on to 2024-09-15. Near the end, a wrong argument type is reported even on a side that "or"
// would skip, while an invalid pattern in a branch that does not run causes no error.
it.each([
  ['round(-2.5)', -2],
  ['round(2.5)', 3],
  ['-7 % 3', -1],
  ['1 / 0 > 1000', true],
  ['pow(1, 1 / 0)', NaN],
  ['0 / 0 == 0 / 0', true],
  ["number('-0.5')", -0.5],
  ["number('1,5')", "Expected a number or a string containing a neutral-locale number; got '1,5'."],
  ['[min([]), max([]), sum([]), average([])]', [Infinity, -Infinity, 0, NaN]],
  ['[min(2, 1), max([1, 3, 2]), average([1, 2])]', [1, 3, 1.5]],
  ['10.005 - 10 <= 0.005 and 0.1 + 0.2 == 0.3', true],
  ['sum([10.1, 20.2, -30.2]) == 0.1 and average([0.1, 0.1, 0.1]) == 0.1', true],
  ["'a' + 1", 'a1'],
  ["'' + true + null + [1, 2]", '☒1, 2'],
  ["'a' < 'ab' and 'B' < 'a'", true],
  ["substring('abcdef', 4, 1)", 'bcd'],
  ["substring('abc', 1.9)", 'bc'],
  ["matches('report.pdf', '*.pdf') and not matches('Report.PDF', '*.pdf')", true],
  ["matches('a+(b)', '?+(b)') and not matches('aa(b)', '?+(b)')", true],
  ["matchesRegex('abc', 'B', 'i')", true],
  ["matchesRegex('abc', '(')", expect.stringContaining('Invalid regular expression')],
  ["contains([[1], [2]], [2]) and contains('abc', 'b')", true],
  ["toJson([1, 'a', 0 / 0])", '[1,"a",null]'],
  ["date('2024-09-14T07:43')", '2024-09-14'],
  ["time('2024-09-14T24:00')", '00:00'],
  ["dateTime('2024-09-14T24:00')", '2024-09-15T00:00'],
  ["dateTime('2024-09-14T10:00', '2024-01-01T07:43')", '2024-09-14T07:43'],
  ["date('14.09.2024')", "Expected date-time or date string, got '14.09.2024'."],
  ["date('2024-02-30')", "Expected date-time or date string, got '2024-02-30'."],
  ["time('7:43')", "Expected date-time or time string, got '7:43'."],
  ['[fallback(null, null), fallback(null, 0, 1), fallback(false, true)]', [null, 0, false]],
  ['[every i in []: false, any i in []: true]', [true, false]],
  ['[find i in [1, 2, 3]: i > 1, find i in [1]: i > 5]', [2, null]],
  ['map i in (filter i in [1, 2, 3]: i > 1): i * 2', [4, 6]],
  ['exists i = [1, 2], j = [2, 3]: i == j', true],
  ['b or length(1 / 0)', expect.stringContaining("got value of type 'number'")],
  ["if b then 'yes' else matchesRegex('', '(')", 'yes'],
  ["not b and matchesRegex('', '(')", false],
])('gives for %s: %j', (source, value) => expect(run(source)).toEqual(value));

it('gives the local time as now', () => {
  // Months count from 0, so 8 is September. The 59 seconds show that the time is cut to the minute
  // and not rounded up to 07:44.
  vi.useFakeTimers({ now: new Date(2024, 8, 14, 7, 43, 59) });
  expect(run('now()')).toBe('2024-09-14T07:43');
  vi.useRealTimers();
});

// A text that looks like a date but names no real day, such as 2024-02-30, stays as it is in both
// locales. In German the list separator is a semicolon, because the comma already marks decimals.
it.each([
  ['1000.5', 'Total: 1,000.5', 'Total: 1.000,5'],
  ["'2024-09-14'", 'Total: 09/14/2024', 'Total: 14.09.2024'],
  ["'16:20'", 'Total: 04:20 PM', 'Total: 16:20'],
  ["'2024-09-14T16:20'", 'Total: 09/14/2024, 04:20 PM', 'Total: 14.09.2024, 16:20'],
  ["'2024-02-30'", 'Total: 2024-02-30', 'Total: 2024-02-30'],
  ['[1.5, 2]', 'Total: 1.5, 2', 'Total: 1,5; 2'],
  ['a', 'Total: b: ', 'Total: b: '],
])('writes %s as the user reads it', (source, english, german) => {
  // Locale formats may contain special spaces, for instance before PM, so any white space becomes
  // a plain space before the comparison.
  const text = (locale: string) => String(run(`'Total: ' + ${source}`, locale)).replace(/\s/g, ' ');
  expect([text('en-US'), text('de')]).toEqual([english, german]);
});
