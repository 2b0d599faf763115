import { roundTo } from '../../../core/utility/values/numbers';
import { isString } from '../../../core/utility/values/type-tests';

/** A value as an odd server keeps it: without blanks around a text, an empty one as nothing, two decimal places. */
export function tidy(value: unknown): unknown {
  if (isString(value)) return value.trim() || null;
  return typeof value === 'number' ? roundTo(value) : (value ?? null);
}

export function tidyRecord(record: object): Record<string, unknown> {
  return Object.fromEntries(Object.entries(record).map(([field, value]) => [field, tidy(value)]));
}
