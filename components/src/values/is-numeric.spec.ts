import { isNumeric } from './is-numeric';

describe('isNumeric', () => {
  it.each([12, -3.5, '42', ' 7 ', '1e3', '0x1f', '', '  '])('%j is', (value) => {
    expect(isNumeric(value)).toBe(true);
  });

  it.each(['abc', '12px', 'Infinity', 'NaN', NaN, Infinity, undefined, null, true, false])(
    '%j is not',
    (value) => {
      expect(isNumeric(value)).toBe(false);
    },
  );
});
