import { bgrToHex } from './colours';
import { metersToMiles } from './distances';
import { enumKeyOfValue, getEnumKeys } from './enumerations';
import { add, floatEquals, isNumeric, parseDecimal, parseIntOrNull, roundTo } from './numbers';
import { toBoolean } from './to-boolean';
import { createUuid, isUuid } from './uuid';

it.each([
  ['12,5', 12.5],
  ['1.234,56', null],
  ['3 km', 3],
  [3, 3],
  ['', null],
  [null, null],
  ['Infinity', null],
])('reads %j as the decimal number %j', (value, number) => expect(parseDecimal(value)).toBe(number));

it.each([
  [12.7, 12],
  ['12abc', 12],
  ['-4', -4],
  ['abc', null],
  [undefined, null],
])('reads %j as the whole number %j', (value, number) => expect(parseIntOrNull(value)).toBe(number));

it.each([
  [1.005, 2, 1.01],
  [1.5 * 1.15, 2, 1.73],
  [2.5, 0, 3],
  [-2.5, 0, -2],
  [0.0000001, 2, 0],
  [1e21, 2, 1e21],
  [8949020000123457, 2, 8949020000123457],
  [1234.5678, 1, 1234.6],
])('rounds %d to %i decimals: %d', (value, decimals, rounded) =>
  expect(roundTo(value, decimals)).toBe(rounded),
);

it.each([
  [0.1, 0.2, 0.3],
  [10.005, -10, 0.005],
  [-10.005, 10, -0.005],
  [20.3, -20, 0.3],
  [1000000.1, -1000000, 0.1],
  [0.000003, -0.000001, 0.000002],
  [3e-9, -1e-9, 2e-9],
  [1.1e-200, 2.2e-200, 3.3e-200],
  [1e22, 0.5, 1e22],
  [1e308, 1e308, Infinity],
  [9007199254740991, -1, 9007199254740990],
  [-8949020000123457, 0, -8949020000123457],
  [12.499999999999998, 0.1, 12.6],
  [0.3, -0.30000000000000004, 0],
  [Number.NaN, 1, Number.NaN],
  [Infinity, -0.5, Infinity],
  [Infinity, -Infinity, Number.NaN],
])('adds %d and %d: %d', (a, b, sum) => expect(add(a, b)).toBe(sum));

it('tests numbers', () => {
  expect(['', '5', 5, '1e3'].every(isNumeric)).toBe(true);
  expect([true, null, undefined, 'x', Number.NaN, Infinity].some(isNumeric)).toBe(false);
  expect(floatEquals(0.1 + 0.2, 0.3)).toBe(true);
  expect(floatEquals(0.3, 0.3001)).toBe(false);
});

it.each([
  ['yes', true],
  ['1', true],
  ['Yes', false],
  ['0', false],
  [0, false],
  [2, true],
  [null, false],
])('takes %j for %j', (value, truth) => expect(toBoolean(value)).toBe(truth));

it.each([
  [0, '#000000'],
  [255, '#ff0000'],
  [0xff0000, '#0000ff'],
  [-1, null],
  [1.5, null],
  [2 ** 31, null],
  [null, null],
])('writes the colour %j as %j', (colour, text) => expect(bgrToHex(colour)).toBe(text));

it('names the members of an enumeration', () => {
  enum State {
    open = 0,
    done = 4,
  }
  expect(getEnumKeys(State)).toEqual(['open', 'done']);
  expect(enumKeyOfValue(State, 4)).toBe('done');
  expect(enumKeyOfValue(State, '4')).toBeNull();
  expect(enumKeyOfValue(null, 4)).toBeNull();
});

it('makes and tells UUIDs, also at an address without HTTPS', () => {
  vi.stubGlobal('crypto', {});
  const uuids = Array.from({ length: 100 }, createUuid);
  vi.unstubAllGlobals();
  expect(uuids.every(isUuid)).toBe(true);
  expect(new Set(uuids).size).toBe(100);
  expect(isUuid('2F1A5B30-0C3D-4E5F-8A9B-0C1D2E3F4A5B')).toBe(true);
  expect(['', null, '2f1a5b30-0c3d-6e5f-8a9b-0c1d2e3f4a5b'].some(isUuid)).toBe(false);
});

it('counts a distance that is no number as none', () => {
  expect(metersToMiles('abc')).toBe(0);
  expect(metersToMiles(1000)).toBeCloseTo(0.6214);
});
