/*
 * Pins the exact texts that inspectValue gives, in both layouts and at the length limit. The table
 * runs with the default options, so its values are printed over several lines once they are too
 * wide.
 */
import { inspectValue } from './inspect-value';

const long = 'x'.repeat(100);
const circle: Record<string, unknown> = {};
// The object becomes its own member, so printing has to stop when it meets it again.
circle['self'] = circle;
const describing = { inspect: () => 'inspected', toJSON: () => 'as JSON' };

it.each([
  ["a'b\\", "'a\\'b\\\\'"],
  ['a\nb\x07', "'a\\nb\\x07'"],
  [[1, null, undefined, 'a'], "[1, null, undefined, 'a']"],
  [{ a: 1, 'a b': { c: true }, '1c': [] }, "{ a: 1, 'a b': { c: true }, '1c': [] }"],
  [circle, '{ self: <recursion> }'],
  [new Map([['a', 1]]), "Map: [['a', 1]]"],
  [new Date(Date.UTC(2024, 8, 14, 16, 20)), 'Date: 2024-09-14T16:20:00.000Z'],
  [new Date(NaN), '<error inspecting value>'],
  [new ArrayBuffer(1), 'ArrayBuffer: [0] (1 byte)'],
  [new Uint16Array(12), 'Uint16Array: [0, 0, 0, 0, 0, 0, 0, 0, 0, 0…] (12 2-byte items)'],
  [describing, 'as JSON'],
  [{ a: long }, `{\n  a: '${long}'\n}`],
  [[long, [long]], `[\n  '${long}',\n  [\n    '${long}'\n  ]\n]`],
  [`${long}\n${long}`, `\`${long}\n${long}\``],
  [{ a: `${long}\n${long}` }, `{\n  a: '${long}\\n'\n    + '${long}'\n}`],
])('prints %o', (value, text) => expect(inspectValue(value)).toBe(text));

it('asks an object first for what suits the layout', () => {
  expect(inspectValue(describing, { layout: 'singleLine' })).toBe('inspected');
});

it('prints an error with its cause', () => {
  const error = new TypeError('no\nway', { cause: 'rain' });
  // A stack set by hand keeps the expected text independent of the engine and of file paths.
  error.stack = 'TypeError: no\nway\n    at once';
  expect(inspectValue(error, { layout: 'singleLine' })).toBe("TypeError: no way at once caused by 'rain'");
});

it('ends a text that is too long with an ellipsis', () => {
  // The quotes count: 9998 characters make exactly 10,000 and stay whole, 9999 make 10,001 and are
  // cut to 9,999 plus the ellipsis.
  expect(inspectValue('x'.repeat(9998))).toHaveLength(10_000);
  const cut = inspectValue('x'.repeat(9999));
  expect([cut.length, cut.at(-1)]).toEqual([10_000, '…']);
  expect(inspectValue('x'.repeat(20_000), { maxLength: null })).toHaveLength(20_002);
  // The first empty slot prints as undefined and uses up the budget of 5; the text [undefined] is
  // then cut to four characters and the ellipsis.
  expect(inspectValue(Array(9), { maxLength: 5 })).toHaveLength(5);
});
