import { CustomObjectData } from '../../core/entities/entity-schema';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { delay } from '../../core/utility/functions/functions';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import {
  addHeld,
  type CacheItem,
  type CacheItemSource,
  createCacheItem,
  removeHeld,
  toRowId,
} from '../cache/cache-item';
import { cacheChange, cacheTable } from '../cache/cache-row';
import { EntityCache } from '../cache/entity-cache';
import { LocalDatabase, type StoredRow, type TableChange } from '../database/local-database';
import type { WriteRow } from '../storage-records';
import { MakingOrder } from './making-order';
import { toFailureRecord, type WorkerListener } from './worker-listener';

/** What a write changes in the books of one type: records that are held afterwards and others that are not. */
export interface HeldChange {
  readonly name: string;
  readonly context: SyncContext;
  readonly stored?: readonly WriteRow[];
  readonly removed?: readonly EntityId[];
}

/** Milliseconds. The web view may still be ending the last run of the application. */
const pausesAtOpening = [300, 1000, 2000];

/**
 * The tables together with the entity cache that keeps their books. Rows and books change in one transaction,
 * so the application may end at any moment. Whatever reads or writes the tables takes its turn; pending changes
 * are in the books as soon as a write has arrived, since a request may follow it at once.
 */
export class EntityStorage {
  cache = EntityCache.empty;
  readonly inTurn = oneAfterAnother();
  private readonly makingOrder = new MakingOrder();
  listener!: WorkerListener;
  database!: LocalDatabase;

  async open(listener: WorkerListener): Promise<void> {
    this.listener = listener;
    this.database = await this.openDatabase();
    for (const stored of (await this.database.select(cacheTable)) as StoredCacheItem[]) {
      this.cache = this.cache.setItem(createCacheItem(stored), stored.syncContext ?? SyncContext.Default);
    }
  }

  /** Without it nothing is stored or sent until the next start, so one refusal doesn't count. */
  private async openDatabase(): Promise<LocalDatabase> {
    for (const pause of pausesAtOpening) {
      try {
        return await LocalDatabase.open();
      } catch (error) {
        this.listener.writeLogMessage(`opening the database failed: ${String(error)}`);
        await delay(pause);
      }
    }
    return LocalDatabase.open();
  }

  /** The table with the records of a type, or a table of another kind by its own name. */
  tableOf(name: string, context: SyncContext): string | null {
    const item = this.cache.getItem(name, this.cache.contextKeeping(name, context));
    const table = item?.customEntity ? CustomObjectData : name;
    if (this.database.tableNames.includes(table)) return table;
    this.listener.writeLogMessage(`no table for ${name} in sync context ${context}`);
    return null;
  }

  /** A change of a type's records as one of its table; null where it has none. */
  changeOf(
    name: string,
    context: SyncContext,
    { put = [], remove = [] }: Pick<TableChange, 'put' | 'remove'>,
  ): TableChange | null {
    const table = this.tableOf(name, context);
    if (!table) return null;
    const item = this.cache.getItem(name, this.cache.contextKeeping(name, context));
    const rowIdOf = (id: EntityId) => (item ? toRowId(id, item) : id);
    const removed = remove.map(rowIdOf);
    this.makingOrder.forget(table, removed);
    return {
      table,
      put: put.map((row) => {
        const id = rowIdOf(row.id);
        return { ...row, ...this.makingOrder.placeOf(table, id), id };
      }),
      remove: removed,
    };
  }

  /**
   * The rows of the technician's own records of each type, under the ids of the records. All are fetched at once, which
   * takes half the time of one type after the other; each is there as soon as it has come.
   */
  fetchOwnRows(items: readonly CacheItem[]): Promise<ReadonlyMap<CacheItem, Promise<StoredRow[]>>> {
    return new Promise((resolve) => {
      void this.inTurn(() => {
        const rows = new Map(items.map((item) => [item, this.getOwnRows(item)]));
        resolve(rows);
        return Promise.allSettled(rows.values());
      });
    });
  }

  private async getOwnRows(item: CacheItem): Promise<StoredRow[]> {
    const table = this.tableOf(item.name, SyncContext.Default);
    if (!table) return [];
    if (!item.customEntity) return this.makingOrder.restore(table, await this.database.getRows(table));
    const ids = new Map(item.local.map((id) => [toRowId(id, item), id]));
    const rows = await this.database.getRows(table, [...ids.keys()]);
    return rows.map((row) => ({ ...row, id: ids.get(row.id)! }));
  }

  async select(table: string): Promise<EntityRecord[]> {
    const rows = await this.inTurn(() => this.database.getRows(table));
    return (await this.decode(table, rows)).map(({ record }) => record);
  }

  /** The readable records with the ids of their rows. */
  async decode(table: string, rows: readonly StoredRow[]): Promise<{ id: EntityId; record: EntityRecord }[]> {
    const records = await this.database.decodeItems(rows);
    const readable = rows.flatMap(({ id }, at) => (records[at] ? [{ id, record: records[at] }] : []));
    const unreadable = rows.length - readable.length;
    if (unreadable) this.listener.writeLogMessage(`${unreadable} unreadable rows left out of table ${table}`);
    return readable;
  }

  /**
   * Changes tables and what the books say of them, all or nothing, and stores the books of every type named. To
   * be called in turn.
   */
  async commit(tables: readonly TableChange[], held: readonly HeldChange[] = []): Promise<void> {
    const books = held.reduce(applyHeld, this.cache);
    const items = held.flatMap(({ name, context }) => {
      const item = books.getItem(name, context);
      return item ? [[item, context] as const] : [];
    });
    for (const { table, clear } of tables) if (clear) this.makingOrder.forget(table);
    await this.database.commit(items.length ? [...tables, cacheChange(items)] : tables);
    this.cache = held.reduce(applyHeld, this.cache);
  }

  /** For a write that nobody waits for. */
  reportFailureOf(work: Promise<unknown>, context: string): void {
    work.catch((error: unknown) => this.listener.reportFailure(toFailureRecord(error), context));
  }
}

type StoredCacheItem = CacheItemSource & { readonly syncContext?: SyncContext };

function applyHeld(cache: EntityCache, { name, context, stored, removed }: HeldChange): EntityCache {
  return cache.update(name, context, (item) => {
    const withStored = stored ? addHeld(item, stored) : item;
    return removed ? removeHeld(withStored, removed) : withStored;
  });
}
