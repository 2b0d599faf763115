import type { LocalChanges, ReportedChanges } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { isTemporaryId } from '../../core/entities/next-free-negative-id';
import { SyncContext } from '../../core/entities/sync-context';
import { parseJson } from '../../core/utility/records/json';
import {
  addChanges,
  type CacheItem,
  dropChanges,
  dropOlderChanges,
  type RecordChanges,
  toKeys,
} from '../cache/cache-item';
import type { TableChange } from '../database/local-database';
import { withoutSent } from '../merge/end-sent-changes';
import type { ContextDeletes, ContextWrites, IdToLoad, UpsertOptions, WriteRow } from '../storage-records';
import type { EntityStorage, HeldChange } from './entity-storage';
import type { WorkerListener } from './worker-listener';

/** The worker's object `database`: the tables, and what the cache knows of them. */
export class TableOperations {
  constructor(private readonly storage: EntityStorage) {}

  init(listener: WorkerListener): Promise<void> {
    return this.storage.open(listener);
  }

  getCacheLocalChanges(): Partial<Record<SyncContext, CacheItem[]>> {
    return this.storage.cache.getLocalChanges();
  }

  async select(name: string, context: SyncContext): Promise<EntityRecord[]> {
    const table = this.storage.tableOf(name, context);
    return table ? this.storage.select(table) : [];
  }

  async selectAll(): Promise<Record<string, EntityRecord[]>> {
    const tables = this.storage.database.tableNames.map(async (table) => [
      table,
      await this.storage.select(table),
    ]);
    return Object.fromEntries(await Promise.all(tables)) as Record<string, EntityRecord[]>;
  }

  upsert(
    name: string,
    rows: readonly WriteRow[],
    context: SyncContext,
    options?: UpsertOptions,
  ): Promise<void> {
    return this.changeMany([{ writes: [{ entityName: name, updated: rows }], context, options }]);
  }

  removeItems(name: string, ids: readonly EntityId[], context: SyncContext): Promise<void> {
    return this.changeMany([{ deletes: [{ entityName: name, deleted: ids }], context }]);
  }

  /** For a table whose ids are in the order in which its rows get old. */
  removeBelow(table: string, id: EntityId): Promise<void> {
    return this.storage.inTurn(() => this.storage.commit([{ table, removeBelow: id }]));
  }

  /** In this order; all of it or, when something fails, none. */
  changeMany(parts: readonly (ContextWrites | ContextDeletes)[]): Promise<void> {
    const changes = parts.map((part) => ('writes' in part ? this.noteWrites(part) : this.noteDeletes(part)));
    return this.storage.inTurn(() =>
      this.storage.commit(
        changes.flatMap(({ tables }) => tables),
        changes.flatMap(({ held }) => held),
      ),
    );
  }

  /** The books as they are after all writes that came before. */
  getCacheItems(context: SyncContext): Promise<CacheItem[]> {
    return this.storage.inTurn(async () => this.storage.cache.getItems(context));
  }

  async writeCacheItemIdToLoad({ id, entityName, syncContext }: IdToLoad): Promise<void> {
    this.storage.cache = this.storage.cache.update(entityName, syncContext, (item) => ({
      ...item,
      idsToLoad: toKeys([id], item.idType),
    }));
    await this.storage.inTurn(() => this.storage.commit([], [{ name: entityName, context: syncContext }]));
  }

  /** The next synchronisation of the context fetches the server's state of these records. */
  async renewRecords(changed: ReportedChanges, context: SyncContext): Promise<void> {
    const names = Object.keys(changed);
    for (const name of names) {
      this.storage.cache = this.storage.cache.update(name, context, (item) => ({
        ...item,
        idsToRenew: [...item.idsToRenew, ...toKeys(Object.keys(changed[name]), item.idType)],
      }));
    }
    const held = names.map((name) => ({ name, context }));
    await this.storage.inTurn(() => this.storage.commit([], held));
  }

  /** The server keeps its own values of what was changed in the context, also in the technician's own data. */
  async dropChanges(dropped: LocalChanges, context: SyncContext): Promise<void> {
    for (const [name, changes] of Object.entries(dropped)) {
      this.storage.cache = this.storage.cache.update(name, context, (item) => ({
        ...item,
        changesToWrite: withoutSent(item.changesToWrite, changes),
      }));
    }
    const contexts = [...new Set([context, SyncContext.Default])];
    await Promise.all(contexts.map((each) => this.renewRecords(dropped, each)));
  }

  /** Brings the pending changes into the books, and gives what is still to be stored. */
  private noteWrites({ writes, context, options: { writeCache = true } = {} }: ContextWrites): StorageChange {
    const tables: TableChange[] = [];
    const held: HeldChange[] = [];
    for (const { entityName: name, updated } of writes) {
      const { cache } = this.storage;
      const stored = updated.map((row) => ({
        ...row,
        id: cache.toKeys([row.id], name, context)[0] ?? row.id,
      }));
      const change = stored.length ? this.storage.changeOf(name, context, { put: stored }) : null;
      if (!change) continue;
      tables.push(change);
      const changes = pendingChangesOf(stored);
      if (!writeCache) {
        held.push(...this.dropOlder(name, changes));
        continue;
      }
      const keeping = cache.contextKeeping(name, context);
      this.storage.cache = cache.update(name, keeping, (item) => addChanges(item, changes));
      held.push({ name, context: keeping, stored }, ...this.dropOlder(name, changes, keeping));
    }
    return { tables, held };
  }

  /**
   * A field that was changed again is told once, by the context that keeps the newer change or by whoever has told the
   * server already: the older value could reach it last.
   */
  private dropOlder(name: string, newer: RecordChanges, keeping?: SyncContext): HeldChange[] {
    const others = Object.values(SyncContext).filter((context) => {
      const pending = this.storage.cache.getItem(name, context)?.changesToWrite ?? {};
      return context !== keeping && Object.keys(newer).some((id) => id in pending);
    });
    for (const context of others) {
      this.storage.cache = this.storage.cache.update(name, context, (item) => dropOlderChanges(item, newer));
    }
    return others.map((context) => ({ name, context }));
  }

  private noteDeletes({ deletes, context }: ContextDeletes): StorageChange {
    const tables: TableChange[] = [];
    const held: HeldChange[] = [];
    for (const { entityName: name, deleted } of deletes) {
      const removed = this.storage.cache.toKeys(deleted, name, context);
      const change = removed.length ? this.storage.changeOf(name, context, { remove: removed }) : null;
      if (!change) {
        this.storage.listener.writeLogMessage('nothing to delete or table not found');
        continue;
      }
      tables.push(change);
      // A row that is gone is gone for the technician's own data too, whatever screen deleted it.
      for (const keeping of new Set([context, SyncContext.Default])) {
        this.storage.cache = this.storage.cache.update(name, keeping, (item) => dropPointless(item, removed));
        held.push({ name, context: keeping, removed });
      }
    }
    return { tables, held };
  }
}

/** What is to be stored, and what the books then say of it. */
interface StorageChange {
  readonly tables: readonly TableChange[];
  readonly held: readonly HeldChange[];
}

function pendingChangesOf(rows: readonly WriteRow[]): RecordChanges {
  const changes: Record<string, EntityRecord> = {};
  for (const { id, data, propsToWrite } of rows) {
    if (!propsToWrite) continue;
    const record = parseJson<EntityRecord>(data) ?? {};
    const fields = propsToWrite.map((field) => [field, record[field] ?? null]);
    changes[id] = { ...changes[id], ...Object.fromEntries(fields) };
  }
  return changes;
}

/** The server can never confirm a change under a temporary number that is gone. */
function dropPointless(item: CacheItem, removed: readonly EntityId[]): CacheItem {
  return dropChanges(item, removed.filter(isTemporaryId));
}
