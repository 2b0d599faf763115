import { memoizeByIdentity } from '../../utility/functions/memoize-by-identity';
import type { EntityRecord } from '../entity-slice';

export type EntityRecords = Readonly<Record<string, EntityRecord>>;

/** A record with its place among the records of its type. */
export interface PlacedRecord {
  readonly place: number;
  readonly record: EntityRecord;
}

/** The records whose field holds exactly this value, in their order. Nothing is not a value. */
export function recordsWith(records: EntityRecords, field: string, value: unknown): readonly PlacedRecord[] {
  if (value === undefined || value === null) return [];
  return indexOf(records)(field).get(value) ?? [];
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
    const found = index.get(record[field]);
    if (found) found.push({ place, record });
    else index.set(record[field], [{ place, record }]);
  });
  return index;
}
