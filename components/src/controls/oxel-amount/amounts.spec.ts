import { parseAmount, smallAmountSize, steppedAmount } from './amounts';

describe('parseAmount', () => {
  it.each([
    ['2,5', 2.5, undefined],
    ['1.500', undefined, 1500],
    ['1,500', 1.5, undefined],
    ['12.5kg', 12.5, undefined],
    ['12abc', 12, 12],
    ['1.2.3', undefined, undefined],
    ['abc', undefined, undefined],
    ['', undefined, undefined],
    ['Infinity', undefined, undefined],
  ])('reads "%s" in German as %s with decimals and as %s without', (text, decimal, whole) => {
    expect(parseAmount(text, true, 'de-DE')).toBe(decimal);
    expect(parseAmount(text, false, 'de-DE')).toBe(whole);
  });
});

it.each([
  [3, 5, 8],
  [8, 5, 10],
  [3, -5, 0],
  [12, -1, 10],
  [8.2, -1, 7.2],
  [3, Infinity, 10],
])('steppedAmount from %s by %s leads to %s', (amount, step, expected) => {
  expect(steppedAmount(amount, step, { min: 0, max: 10 })).toBe(expected);
});

it('shows long amounts smaller', () => {
  expect([999, 1234, 50000, 500000].map(smallAmountSize)).toEqual([
    '0.875rem',
    '0.8125rem',
    '0.8125rem',
    '0.75rem',
  ]);
});
