import { badgeTextSize, sliceDashes } from './slice-dashes';

const slices = [
  { amount: 3, color: 'success' },
  { amount: 2, color: 'warning' },
];

it('puts the slices one after the other', () => {
  const [first, second] = sliceDashes(slices, 10);
  expect(first).toEqual({ length: expect.closeTo(30.159), start: 0 });
  expect(second).toEqual({ length: expect.closeTo(20.106), start: expect.closeTo(30.159) });
});

it('draws none of nothing', () => {
  expect(sliceDashes([{ amount: 0, color: 'success' }], 0)).toEqual([{ length: 0, start: 0 }]);
});

it.each([
  ['0/8', 8, '2em'],
  ['5/12', 12, '1.5em'],
  ['11/14', 14, '1.25em'],
])('writes %s of %s at %s', (text, volume, size) => {
  expect(badgeTextSize(text, volume)).toBe(size);
});
