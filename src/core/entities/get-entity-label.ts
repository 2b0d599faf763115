import type { EntityRecord } from './entity-slice';

/** The text that names a record to the user: its translated label, even an empty one, before its name. */
export function getEntityLabel(record: EntityRecord): string {
  if ('localizedLabel' in record) return String(record['localizedLabel'] ?? '');
  return String(record['Name'] ?? '');
}
