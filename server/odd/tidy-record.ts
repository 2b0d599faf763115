import type { EntityRecord } from '../../src/core/entities/entity-slice';
import { roundTo } from '../../src/core/utility/values/numbers';

/** As an odd server stores it: texts without blanks around them, empty ones as nothing, two decimal places. */
export function tidyRecord(record: EntityRecord): EntityRecord {
  return Object.fromEntries(Object.entries(record).map(([field, value]) => [field, tidy(value)]));
}

function tidy(value: unknown): unknown {
  if (typeof value === 'string') return value.trim() || null;
  return typeof value === 'number' ? roundTo(value) : value;
}
