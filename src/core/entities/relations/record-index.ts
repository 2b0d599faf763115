import { memoizeByIdentity } from '../../utility/functions/memoize-by-identity';
import type { EntityRecord } from '../entity-slice';

export type EntityRecords = Readonly<Record<string, EntityRecord>>;

/** A record with its place among the records of its type. */
export interface PlacedRecord {
  readonly place: number;
  readonly record: EntityRecord;
}

/** The records whose field holds this value, as a number or its text, in their order. Nothing is not a value. */
export function recordsWith(records: EntityRecords, field: string, value: unknown): readonly PlacedRecord[] {
  if (value === undefined || value === null) return [];
  return indexOf(records)(field).get(keyOf(value)) ?? [];
}

/** Stored records never change, so an index holds as long as their map does. */
const indexOf = memoizeByIdentity((records: EntityRecords) => {
  const indexes = new Map<string, ReadonlyMap<unknown, PlacedRecord[]>>();
  return (field: string) => {
    let index = indexes.get(field);
    if (!index) indexes.set(field, (index = buildIndex(records, field)));
    return index;
  };
});

function buildIndex(records: EntityRecords, field: string): ReadonlyMap<unknown, PlacedRecord[]> {
  const index = new Map<unknown, PlacedRecord[]>();
  Object.values(records).forEach((record, place) => {
    const key = keyOf(record[field]);
    const found = index.get(key);
    if (found) found.push({ place, record });
    else index.set(key, [{ place, record }]);
  });
  return index;
}

/** A tour names its driver by a text, the driver has a number. */
function keyOf(value: unknown): unknown {
  return typeof value === 'number' ? String(value) : value;
}
