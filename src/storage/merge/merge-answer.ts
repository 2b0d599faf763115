import { isValidDate } from '../../core/dates/date-tests';
import { DataType } from '../../core/entities/data-type';
import type { EntityChange, EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord, EntityTypeDescription } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { stringifyValue } from '../../core/utility/records/json';
import { isEmptyObject } from '../../core/utility/records/records';
import { isDefined } from '../../core/utility/values/type-tests';
import { type CacheItem, toKeys } from '../cache/cache-item';
import type { EntityCache } from '../cache/entity-cache';
import type { DeletedEntities, SyncAnswer, SyncSituation, WriteRow } from '../storage-records';
import { endSentChanges } from './end-sent-changes';
import { layChangesOver } from './lay-changes-over';
import { reapplyQueuedChanges } from './reapply-queued-changes';

/** What an answer means for one entity type. */
export interface EntityMerge {
  /** The type's books with what the answer described, confirmed and deleted. */
  readonly item: CacheItem;
  readonly change: EntityChange;
  readonly rows: readonly WriteRow[];
  readonly messages: readonly string[];
}

/**
 * The answer as this device takes it: the technician's unsent work wins. A deletion takes the record, but not what he has
 * changed in it: the office may have given the call to a colleague, and still wants to know.
 */
export function mergeAnswer(
  answer: SyncAnswer | null,
  situation: SyncSituation,
  cache: EntityCache,
): EntityMerge[] {
  const { context, sent } = situation;
  const entries = answer?.Entities ?? {};
  return [...new Set([...Object.keys(entries), ...Object.keys(sent)])].flatMap((name) => {
    const item = cache.getItem(name, context);
    return item ? [mergeEntity(item, entries[name] ?? {}, situation, cache)] : [];
  });
}

/** What the entity store takes over of a merge. */
export function changeSetOf(
  merges: readonly EntityMerge[],
  cache: EntityCache,
  context: SyncContext,
): EntityChangeSet {
  return Object.fromEntries(
    merges.map(({ item, change }) => {
      const deletedKeys = keysToForget(change.deletedKeys ?? [], cache, item.name, context);
      return [item.name, { ...change, deletedKeys }];
    }),
  );
}

export function deletionsOf(merges: readonly EntityMerge[]): DeletedEntities[] {
  return merges
    .map(({ item, change }) => ({ name: item.name, deletedKeys: change.deletedKeys ?? [] }))
    .filter(({ deletedKeys }) => deletedKeys.length);
}

function mergeEntity(
  known: CacheItem,
  entry: EntityChange,
  { context, queued, sent }: SyncSituation,
  cache: EntityCache,
): EntityMerge {
  const described = entry.type ? describe(known, entry.type) : known;
  const received = (entry.items ?? []).filter((record) => keyOf(record, described) !== undefined);
  const ended = endSentChanges(described, sent[known.name] ?? {}, received);
  const reapplied = reapplyQueuedChanges(known.name, received, described.idField, queued);
  const items = [ended.item, ...changesElsewhere(cache, known.name, context)].reduce(
    (records, { changesToWrite }) => layChangesOver(records, described.idField, changesToWrite),
    reapplied.items,
  );
  const deletedKeys = withoutItems(entry.deletedKeys ?? [], items, described);
  // What the technician's own data still hold is not deleted.
  const gone = keysToForget(deletedKeys, cache, known.name, context);
  const rows = items.map((record) => toRow(record, described));
  return {
    item: dropAsked(ended.item, [...rows.map(({ id }) => id), ...deletedKeys]),
    change: { ...entry, items, deletedKeys },
    rows,
    messages: [
      ...ended.messages,
      ...reapplied.messages,
      ...gone.map((id) => describeDeletion(ended.item, id)),
    ],
  };
}

/** A record is asked for until the server has told of it: a write on the device says nothing new. */
function dropAsked(item: CacheItem, told: readonly EntityId[]): CacheItem {
  const isOpen = (id: EntityId) => !told.includes(id);
  return { ...item, idsToLoad: item.idsToLoad.filter(isOpen), idsToRenew: item.idsToRenew.filter(isOpen) };
}

/** From now on the type's records are stored under the id that the server has named. */
function describe(item: CacheItem, type: EntityTypeDescription): CacheItem {
  return {
    ...item,
    idField: type.idProp || 'GUID',
    idType: type.idPropType ?? DataType.TString,
    modifiedField: type.modifiedProp ?? '',
  };
}

function changesElsewhere(cache: EntityCache, name: string, context: SyncContext): CacheItem[] {
  return Object.values(SyncContext)
    .filter((other) => other !== context)
    .map((other) => cache.getItem(name, other))
    .filter((item) => item !== null && !isEmptyObject(item.changesToWrite)) as CacheItem[];
}

/** What the answer both deletes and brings is there afterwards. */
function withoutItems(ids: readonly EntityId[], items: readonly EntityRecord[], item: CacheItem): EntityId[] {
  if (!ids.length) return [];
  const brought = new Set(items.map((record) => stringifyValue(record[item.idField])));
  return toKeys(ids, item.idType).filter((id) => !brought.has(String(id)));
}

/**
 * Outside the technician's own data the ids are texts, and what those still hold stays although another set of
 * data has lost it.
 */
function keysToForget(
  ids: readonly EntityId[],
  cache: EntityCache,
  name: string,
  context: SyncContext,
): readonly EntityId[] {
  if (context === SyncContext.Default) return ids;
  const held = new Set(cache.getItem(name, SyncContext.Default)?.local.map(String));
  return ids.map(String).filter((id) => !held.has(id));
}

function toRow(record: EntityRecord, item: CacheItem): WriteRow {
  const modified = new Date((record[item.modifiedField] ?? Number.NaN) as string);
  return { id: keyOf(record, item)!, data: record, ...(isValidDate(modified) && { modified }) };
}

function keyOf(record: EntityRecord, { idField, idType }: CacheItem): EntityId | undefined {
  const id = record[idField];
  return isDefined(id) ? toKeys([id as EntityId], idType)[0] : undefined;
}

/** Whole: what was entered on a record that the office has deleted can be found nowhere else. */
function describeDeletion({ name, changesToWrite }: CacheItem, id: EntityId): string {
  return `localChanges ${stringifyValue(changesToWrite[id])} left of deleted ${name} with id ${id}`;
}
