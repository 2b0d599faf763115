export function isValidDate(value: unknown): value is Date {
  return value instanceof Date && !Number.isNaN(value.getTime());
}

/** Stands in records and messages for a date that nobody has set. */
export const unsetDate = new Date(0);

/** Whatever shows a date, sends it or computes with it asks this first. */
export function isSetDate(value: unknown): value is Date {
  return isValidDate(value) && value.getTime() !== unsetDate.getTime();
}

/**
 * A time of day is kept on the first day of the epoch, where 01:00 in Berlin is the very moment that stands for no date:
 * a millisecond more tells them apart.
 */
export function asSetDate(time: Date): Date {
  return isSetDate(time) ? time : new Date(unsetDate.getTime() + 1);
}

/** The shape yyyy-MM-dd; whether there is such a day is not tested. */
export function isDateString(value: unknown): value is string {
  return hasShape(value, /^\d{4}-\d{2}-\d{2}$/);
}

export function isDateTimeMinuteString(value: unknown): value is string {
  return hasShape(value, /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}$/);
}

export function isTimeString(value: unknown): value is string {
  return hasShape(value, /^\d{2}:\d{2}$/);
}

function hasShape(value: unknown, shape: RegExp): value is string {
  return typeof value === 'string' && shape.test(value);
}
