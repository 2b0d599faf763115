/*
 * Compares field values so that null, undefined and the empty text are equal, while 0 and false
 * count as filled.
 */
import { isSetDate } from '../../core/dates/date-tests';

export function isEmptyValue(value: unknown): boolean {
  return (
    value === null || value === undefined || value === '' || (value instanceof Date && !isSetDate(value))
  );
}

export function isSameValue(a: unknown, b: unknown): boolean {
  // Two Date objects of the same moment would still differ by ===.
  if (a instanceof Date && b instanceof Date) return a.getTime() === b.getTime();
  return a === b || (isEmptyValue(a) && isEmptyValue(b));
}
