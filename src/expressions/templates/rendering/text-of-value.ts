import { isSetDate } from '../../../core/dates/date-tests';
import { withoutBinaryRest } from '../../../core/utility/values/numbers';

/** A value as a template prints it. A date that nobody has set has no text. */
export function textOfValue(value: unknown): string {
  if (typeof value === 'string') return value;
  if (value == null) return '';
  if (typeof value === 'number') return String(withoutBinaryRest(value));
  if (Array.isArray(value)) return value.map(textOfValue).join(',');
  if (typeof value !== 'object') return String(value);
  if (!(value instanceof Date)) return '[object Object]';
  return isSetDate(value) ? value.toString() : '';
}
