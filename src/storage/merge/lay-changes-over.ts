import type { EntityRecord } from '../../core/entities/entity-slice';
import { stringifyValue } from '../../core/utility/records/json';
import { isEmptyObject } from '../../core/utility/records/records';
import type { RecordChanges } from '../cache/cache-item';

/** Keeps what still waits for the server in the records that it has sent. A field that a record lacks is left out. */
export function layChangesOver(
  items: readonly EntityRecord[],
  idField: string,
  changes: RecordChanges,
): readonly EntityRecord[] {
  if (isEmptyObject(changes)) return items;
  return items.map((record) => layOver(record, changes[stringifyValue(record[idField])] ?? {}));
}

function layOver(record: EntityRecord, changes: EntityRecord): EntityRecord {
  const shown = Object.entries(changes).filter(([field]) => field in record);
  return shown.length ? { ...record, ...Object.fromEntries(shown) } : record;
}
