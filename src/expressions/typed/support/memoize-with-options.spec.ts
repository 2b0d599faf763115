/*
 * Checks that results are reused only for identical arguments and that a full cache drops its
 * oldest ones.
 */
import { memoizeWithOptions } from './memoize-with-options';

it('computes once for the very same arguments', () => {
  const compute = vi.fn((record: object, name: string) => ({ record, name }));
  const remembered = memoizeWithOptions(compute);
  const record = {};
  expect(remembered(record, 'a')).toBe(remembered(record, 'a'));
  expect(remembered({}, 'a')).not.toBe(remembered(record, 'a'));
  expect(remembered(record, 'b').name).toBe('b');
  // Computed for record with "a", for the new object with "a", and for record with "b".
  expect(compute).toHaveBeenCalledTimes(3);
});

it('forgets the oldest results beyond its size', () => {
  const compute = vi.fn((a: number, b: number) => a + b);
  const remembered = memoizeWithOptions(compute, { maxSize: 3 });
  remembered(1, 1);
  remembered(1, 2);
  remembered(2, 1);
  remembered(3, 1);
  expect(compute).toHaveBeenCalledTimes(4);
  remembered(2, 1);
  remembered(3, 1);
  expect(compute).toHaveBeenCalledTimes(4);
  // The fourth result exceeded the size of 3, which dropped both calls stored under the first
  // argument 1.
  expect(remembered(1, 1)).toBe(2);
  expect(compute).toHaveBeenCalledTimes(5);
});
