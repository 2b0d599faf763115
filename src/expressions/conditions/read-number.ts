const decimal = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

/** A value as conditions and templates count with it: nothing and the empty text are 0, a date its time. */
export function readNumber(value: unknown): number {
  if (typeof value === 'number') return value;
  if (typeof value === 'string') return readDecimal(value.trim());
  if (value === null || typeof value === 'boolean') return Number(value);
  return value instanceof Date ? value.getTime() : NaN;
}

function readDecimal(text: string): number {
  return text === '' || decimal.test(text) ? Number(text) : NaN;
}
