export function isValidDate(value: unknown): value is Date {
  return value instanceof Date && !Number.isNaN(value.getTime());
}

/** Whatever shows, sends or computes with a date asks this first: one that nobody has set is the start of the epoch. */
export function isSetDate(value: unknown): value is Date {
  return isValidDate(value) && value.getTime() !== 0;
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
