import { isOpen, withOpened, withToggled } from './open-entries';

it('tells texts from numbers, and opens everything for Infinity', () => {
  const open = withOpened(new Set([1]), ['2']);
  expect([1, '1', 2, '2'].map((key) => isOpen(open, key))).toEqual([true, false, false, true]);
  expect(isOpen(new Set([Infinity]), 'any')).toBe(true);
  expect(isOpen(undefined, 'any')).toBe(false);
});

it.each([
  ['b', ['a', 'b']],
  ['a', []],
  [undefined, []],
])('withToggled by %s', (key, expected) => {
  expect([...withToggled(new Set(['a']), key)]).toEqual(expected);
});
