import { DataType } from '../../core/entities/data-type';
import type { LocalChanges } from '../../core/entities/entity-changes';
import type { EntityId } from '../../core/entities/entity-slice';
import { isEmptyObject, omitKeys } from '../../core/utility/records/records';
import { parseIntOrNull } from '../../core/utility/values/numbers';

/** Changed fields by the id, as text, of their record. */
export type RecordChanges = LocalChanges[string];

/** What the device knows of one entity type in one sync context; synchronisations are built from it. */
export interface CacheItem {
  readonly name: string;
  /** The records held. Numbers are kept in their order. */
  readonly local: readonly EntityId[];
  readonly idType: DataType;
  readonly idField: string;
  readonly modifiedField: string;
  /** What was changed here and the server has not confirmed yet. */
  readonly changesToWrite: RecordChanges;
  /** Records that the next synchronisation asks for although they are not held. */
  readonly idsToLoad: readonly EntityId[];
  /**
   * Held records that may differ from the server's. The next synchronisation leaves them out of those held, so that the
   * server sends them.
   */
  readonly idsToRenew: readonly EntityId[];
  /** The latest time at which the server changed a record that was received. */
  readonly maxModified: Date;
  /** The server describes the type; its records live in a table that all such types share. */
  readonly customEntity: boolean;
}

export interface HeldRecord {
  readonly id: EntityId;
  /** When the server changed it. */
  readonly modified?: Date;
}

/** An item as it stands in the database or is registered. */
export type CacheItemSource = Partial<Omit<CacheItem, 'maxModified'>> & {
  readonly maxModified?: Date | string | null;
};

/** What is missing takes its default; an empty text stays. */
export function createCacheItem(source: CacheItemSource): CacheItem {
  return {
    name: source.name ?? '',
    local: source.local ?? [],
    idType: source.idType ?? DataType.TString,
    idField: source.idField ?? 'Nr',
    modifiedField: source.modifiedField ?? 'Modified',
    changesToWrite: source.changesToWrite ?? {},
    idsToLoad: source.idsToLoad ?? [],
    idsToRenew: source.idsToRenew ?? [],
    maxModified: new Date(source.maxModified ?? 0),
    customEntity: source.customEntity ?? false,
  };
}

export function hasPendingChanges({ changesToWrite }: CacheItem): boolean {
  return !isEmptyObject(changesToWrite);
}

/** A field that is changed again takes the newer value. */
export function addChanges(item: CacheItem, changes: RecordChanges): CacheItem {
  const changesToWrite = { ...item.changesToWrite };
  for (const [id, fields] of Object.entries(changes)) {
    if (!isEmptyObject(fields)) changesToWrite[id] = { ...changesToWrite[id], ...fields };
  }
  return { ...item, changesToWrite };
}

/** Forgets changes of the same fields that are older: another context tells the server the newer ones. */
export function dropOlderChanges(item: CacheItem, newer: RecordChanges): CacheItem {
  const changesToWrite = Object.entries(item.changesToWrite)
    .map(([id, fields]) => [id, omitKeys(fields, Object.keys(newer[id] ?? {}))] as const)
    .filter(([, fields]) => !isEmptyObject(fields));
  return { ...item, changesToWrite: Object.fromEntries(changesToWrite) };
}

export function dropChanges(item: CacheItem, ids: readonly EntityId[]): CacheItem {
  return { ...item, changesToWrite: omitKeys(item.changesToWrite, ids) };
}

/** For whoever works on the device next: he tells the server nothing of it, and gets the server's values. */
export function forgetChanges(item: CacheItem): CacheItem {
  const changed = toKeys(Object.keys(item.changesToWrite), item.idType);
  return { ...item, changesToWrite: {}, idsToRenew: [...item.idsToRenew, ...changed] };
}

/** Takes note of records that are now held, and of the latest time at which the server changed one. */
export function addHeld(item: CacheItem, records: readonly HeldRecord[]): CacheItem {
  const ids = records.map(({ id }) => id);
  const held = new Set([...item.local, ...toKeys(ids, item.idType)]);
  return {
    ...item,
    local: inOrder([...held], item.idType),
    maxModified: records.reduce((latest, { modified }) => later(latest, modified), item.maxModified),
  };
}

export function removeHeld(item: CacheItem, ids: readonly EntityId[]): CacheItem {
  const gone = new Set(toKeys(ids, item.idType));
  return { ...item, local: item.local.filter((id) => !gone.has(id)) };
}

/**
 * Ids as the tables have them. They arrive as texts wherever they were the names of a record's members; a
 * text that is no number means no record of a type with numbers.
 */
export function toKeys(ids: readonly EntityId[], idType: DataType): EntityId[] {
  return idType === DataType.TInt ? ids.map(parseIntOrNull).filter((id) => id !== null) : [...ids];
}

/**
 * The id of a record's row. The types that the server describes share a table, where the same number means another
 * record in each of them.
 */
export function toRowId(id: EntityId, { name, customEntity }: CacheItem): EntityId {
  return customEntity && typeof id === 'number' ? `${name}/${id}` : id;
}

function inOrder(ids: EntityId[], idType: DataType): EntityId[] {
  return idType === DataType.TInt ? (ids as number[]).sort((a, b) => a - b) : ids;
}

function later(latest: Date, modified: Date | undefined): Date {
  return modified && modified > latest ? modified : latest;
}
