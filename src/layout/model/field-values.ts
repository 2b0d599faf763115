import { isValidDate } from '../../core/dates/date-tests';

/** Dates that nobody has set are stored as the start of the epoch. */
export function isSetDate(value: unknown): value is Date {
  return isValidDate(value) && value.getTime() !== 0;
}

export function isEmptyValue(value: unknown): boolean {
  return (
    value === null || value === undefined || value === '' || (value instanceof Date && !isSetDate(value))
  );
}

export function isSameValue(a: unknown, b: unknown): boolean {
  if (a instanceof Date && b instanceof Date) return a.getTime() === b.getTime();
  return a === b || (isEmptyValue(a) && isEmptyValue(b));
}
