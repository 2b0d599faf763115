import type { EntityRecord } from '../../core/entities/entity-slice';
import { stringifyValue } from '../../core/utility/records/json';
import { isEmptyObject, omitKeys } from '../../core/utility/records/records';
import { type CacheItem, dropChanges, type RecordChanges } from '../cache/cache-item';
import { isConfirmed } from './is-confirmed';

export interface ReconciledRecords {
  readonly items: readonly EntityRecord[];
  /** The changes that the server has yet to confirm. */
  readonly item: CacheItem;
}

/**
 * Compares the records that the server sent with the changes that wait for it. One that it returns is
 * confirmed and over; any other keeps its place in the record until it is.
 */
export function reconcileChanges(item: CacheItem, items: readonly EntityRecord[]): ReconciledRecords {
  if (isEmptyObject(item.changesToWrite)) return { items, item };
  const confirmed = new Set<string>();
  const changesToWrite: Record<string, EntityRecord> = { ...item.changesToWrite };
  const reconciled = items.map((record) => {
    const id = stringifyValue(record[item.idField]);
    const changes = changesToWrite[id];
    if (!changes) return record;
    changesToWrite[id] = unconfirmed(record, changes);
    if (isEmptyObject(changesToWrite[id])) confirmed.add(id);
    return layOver(record, changesToWrite[id]);
  });
  return { items: reconciled, item: dropChanges({ ...item, changesToWrite }, [...confirmed]) };
}

/** Keeps the changes that wait for the synchronisation of another context on the screen. */
export function layChangesOver(
  items: readonly EntityRecord[],
  idField: string,
  changes: RecordChanges,
): readonly EntityRecord[] {
  if (isEmptyObject(changes)) return items;
  return items.map((record) => layOver(record, changes[stringifyValue(record[idField])] ?? {}));
}

function unconfirmed(record: EntityRecord, changes: EntityRecord): EntityRecord {
  const confirmed = Object.keys(changes).filter(
    (field) => field in record && isConfirmed(record[field], changes[field]),
  );
  return omitKeys(changes, confirmed);
}

/** A field that the record lacks is left out of it. */
function layOver(record: EntityRecord, changes: EntityRecord): EntityRecord {
  const shown = Object.entries(changes).filter(([field]) => field in record);
  return shown.length ? { ...record, ...Object.fromEntries(shown) } : record;
}
