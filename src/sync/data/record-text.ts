import { toSentValue } from '../../core/dates/iso-texts';
import type { EntityRecord } from '../../core/entities/entity-slice';

/**
 * A record as the tables hold it. Dates are written by the clock of this place: in UTC a chosen day would reach the
 * server as the evening before, and one that nobody has set as a day of 1970.
 */
export function recordText(record: EntityRecord): string {
  const members = Object.entries(record).map(([field, value]) => [field, toSentValue(value)]);
  return JSON.stringify(Object.fromEntries(members));
}
