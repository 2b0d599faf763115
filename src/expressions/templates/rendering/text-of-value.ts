import { isSetDate } from '../../../core/dates/date-tests';

/** A value as a template prints it. A date that nobody has set has no text. */
export function textOfValue(value: unknown): string {
  if (typeof value === 'string') return value;
  if (value == null) return '';
  if (typeof value === 'number') return String(withoutTrace(value));
  if (Array.isArray(value)) return value.map(textOfValue).join(',');
  if (typeof value !== 'object') return String(value);
  if (!(value instanceof Date)) return '[object Object]';
  return isSetDate(value) ? value.toString() : '';
}

/** Sums of decimals carry a trace of how the computer holds them: 0.1 + 0.2 is 0.3 and no 0.30000000000000004. */
function withoutTrace(value: number): number {
  return Number.isInteger(value) ? value : Number(value.toPrecision(15));
}
