import type { EntityId, EntityRecord, EntityTypeDescription } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { noop } from '../../core/utility/functions/functions';
import { parseJson } from '../../core/utility/records/json';
import { isEmptyObject } from '../../core/utility/records/records';
import { addHeld, type CacheItem, type HeldRecord, removeHeld, toKeys } from '../cache/cache-item';
import { cacheTable } from '../cache/cache-row';
import { type EntityCache, registrationsIn } from '../cache/entity-cache';
import type { StoredRow, TableChange } from '../database/local-database';
import { draftTable } from '../database/schema-versions';
import { changeSetOf, deletionsOf, type EntityMerge, mergeAnswer } from '../merge/merge-answer';
import type {
  CacheRegistration,
  RecordsOfCustomers,
  SyncAnswer,
  SyncResponseResult,
  SyncSituation,
} from '../storage-records';
import { ChangePortions, portionSize } from './change-portions';
import type { EntityStorage, HeldChange } from './entity-storage';
import type { ChangeReceiver } from './worker-listener';

const definitionTable = 'customObjectDefinitions';

/** The worker's object `handlers`: the start, registration, synchronisation and clearing. */
export class SyncHandlers {
  constructor(private readonly storage: EntityStorage) {}

  /**
   * Hands everything that the technician's own data hold to the application, portion by portion.
   *
   * @param ofCustomers fetched for the work on them; they need not be among the own records
   */
  async appStart(receive: ChangeReceiver, ofCustomers: RecordsOfCustomers = {}): Promise<void> {
    const definitions = (await this.storage.select(definitionTable)) as unknown as EntityTypeDescription[];
    const portions = new ChangePortions(receive);
    const held = this.storage.cache.getItems(SyncContext.Default);
    const rows = await this.storage.fetchOwnRows(held);
    const decode = async (item: CacheItem) => this.decodePortions(item.name, await rows.get(item)!);
    for await (const [item, decoded] of allAtOnce(held, decode)) {
      const type = definitions.find(({ name }) => name === item.name);
      portions.add(item.name, { items: [], deletedKeys: [], ...(type && { type }) });
      const ofOthers = ofCustomers[item.name] ?? [];
      for await (const items of this.readHeld(item, decoded, ofOthers)) portions.add(item.name, { items });
    }
    await portions.finish();
  }

  async addEntitiesToCache(registration: CacheRegistration): Promise<void> {
    this.storage.cache = this.storage.cache.register(registration);
    const registered = registrationsIn(registration).map(([name, context]) => ({ name, context }));
    const stored = this.storage.inTurn(() => this.storage.commit([], registered));
    this.storage.reportFailureOf(stored, 'registering entities failed');
  }

  /**
   * Takes over the answer to a synchronisation, given as a record or as its JSON text. The rows are still being
   * written when this is done.
   */
  async handleSyncResponse(
    answer: unknown,
    situation: SyncSituation,
    receive: ChangeReceiver,
  ): Promise<SyncResponseResult> {
    const timestamp = new Date();
    const { context } = situation;
    const merges = mergeAnswer(readAnswer(answer, situation), situation, this.storage.cache);
    const merged = merges.reduce((cache, { item }) => cache.setItem(item, context), this.storage.cache);
    this.storage.cache = renewOwn(merged, situation);
    this.storage.reportFailureOf(this.store(merges, situation), 'handle sync response failed');

    const portions = new ChangePortions(receive);
    for (const [name, change] of Object.entries(changeSetOf(merges, this.storage.cache, context))) {
      portions.add(name, change);
    }
    await portions.finish();
    const logs = merges.flatMap(({ messages }) => messages.map((message) => ({ message, timestamp })));
    return { entitiesWithDelete: deletionsOf(merges), logs };
  }

  /** What is half done stays, whatever else goes. */
  async clearData(keep: readonly string[]): Promise<void> {
    this.storage.cache = this.storage.cache.clear(keep);
    await this.storage.inTurn(() => {
      const emptied = this.storage.database.tableNames.filter(
        (table) => table === cacheTable || ![...keep, draftTable].includes(table),
      );
      const kept = this.storage.cache.getItems(SyncContext.Default);
      return this.storage.commit(
        emptied.map((table) => ({ table, clear: true })),
        kept.map(({ name }) => ({ name, context: SyncContext.Default })),
      );
    });
  }

  /**
   * The records of a type. Afterwards exactly these count as held, but for those of others: what cannot be read, or has
   * no row, is sent by the server again.
   */
  private async *readHeld(
    item: CacheItem,
    decoded: DecodedRows,
    ofOthers: readonly EntityId[],
  ): AsyncGenerator<EntityRecord[]> {
    const read: HeldRecord[] = [];
    const unplanned: EntityId[] = [];
    for await (const readable of decoded) {
      // The records themselves are no longer needed here.
      read.push(...readable.map(({ id }) => ({ id })));
      if (item.name === 'Task') unplanned.push(...readable.filter(isUnplanned).map(({ id }) => id));
      yield readable.map(({ record }) => record);
    }
    this.storage.cache = this.storage.cache.update(item.name, SyncContext.Default, (current) =>
      correctHeld(current, item.local, read, [...toKeys(ofOthers, item.idType), ...unplanned]),
    );
  }

  /** All rows of a type are decrypted side by side. */
  private decodePortions(name: string, rows: readonly StoredRow[]): DecodedRows {
    const starts = Array.from({ length: Math.ceil(rows.length / portionSize) }, (_, at) => at * portionSize);
    return starts.map((from) => this.storage.decode(name, rows.slice(from, from + portionSize)));
  }

  private store(merges: readonly EntityMerge[], { context, sent }: SyncSituation): Promise<void> {
    const tables = context === SyncContext.Default ? merges.flatMap((merge) => this.tableChanges(merge)) : [];
    const held = merges.map(({ item, change, rows }) => ({
      name: item.name,
      context,
      stored: rows,
      removed: change.deletedKeys,
    }));
    const own = Object.keys(sent).map((name) => ({ name, context: SyncContext.Default }));
    const elsewhere = this.forgottenElsewhere(merges, context);
    return this.storage.inTurn(() => this.storage.commit(tables, [...held, ...own, ...elsewhere]));
  }

  /**
   * The application has one store for all contexts: what leaves it is no longer held by the others either, whose next
   * synchronisation brings it back.
   */
  private forgottenElsewhere(merges: readonly EntityMerge[], context: SyncContext): HeldChange[] {
    const others = Object.values(SyncContext).filter(
      (other) => ![context, SyncContext.Default].includes(other),
    );
    return Object.entries(changeSetOf(merges, this.storage.cache, context))
      .filter(([, { deletedKeys }]) => deletedKeys?.length)
      .flatMap(([name, { deletedKeys: removed }]) =>
        others.map((other) => ({ name, context: other, removed })),
      );
  }

  private tableChanges({ item, change, rows }: EntityMerge): TableChange[] {
    const records = { put: rows, remove: change.deletedKeys };
    const own = this.storage.changeOf(item.name, SyncContext.Default, records);
    const definition = { id: item.name, data: change.type, modified: new Date() };
    const described = change.type ? [{ table: definitionTable, put: [definition] }] : [];
    return own ? [...described, own] : described;
  }
}

/**
 * What was changed in another context stands in the technician's own tables, and that context's answers don't: the
 * next synchronisation of the own data fetches these records.
 */
function renewOwn(cache: EntityCache, { context, sent }: SyncSituation): EntityCache {
  if (context === SyncContext.Default) return cache;
  return Object.entries(sent).reduce(
    (books, [name, changes]) =>
      books.update(name, SyncContext.Default, (own) => ({
        ...own,
        idsToRenew: [...own.idsToRenew, ...toKeys(Object.keys(changes), own.idType)],
      })),
    cache,
  );
}

type DecodedRows = readonly ReturnType<EntityStorage['decode']>[];

/** Begins the work on all items at once, and gives the results in their order. */
async function* allAtOnce<Item, Result>(
  items: readonly Item[],
  work: (item: Item) => Promise<Result>,
): AsyncGenerator<[Item, Result]> {
  const results = items.map(work);
  // Each is awaited later, or never when one before it has failed.
  for (const result of results) result.catch(noop);
  for (const [at, item] of items.entries()) yield [item, await results[at]];
}

/**
 * Without news there may be no entities. But what speaks of none although it was sent changes, such as a page of somebody
 * else's network, has not taken them.
 */
function readAnswer(answer: unknown, { sent }: SyncSituation): SyncAnswer {
  const read = parseJson<SyncAnswer>(answer);
  if (read && (read.Entities || isEmptyObject(sent))) return read;
  throw new Error('the answer to a synchronisation holds no entities');
}

/**
 * A call that the technician has made himself is on no tour until the office plans it. The server, asked for it among those
 * of his tours, would say that it is deleted.
 */
function isUnplanned({ record }: { readonly record: EntityRecord }): boolean {
  return !record['TourEngineerNr'];
}

/** Leaves alone what was written or deleted while the records were read. */
function correctHeld(
  item: CacheItem,
  before: readonly EntityId[],
  read: readonly HeldRecord[],
  ofOthers: readonly EntityId[],
): CacheItem {
  const known = new Set([...before, ...ofOthers]);
  const readable = new Set(read.map(({ id }) => id));
  const lost = before.filter((id) => !readable.has(id));
  return addHeld(
    removeHeld(item, lost),
    read.filter(({ id }) => !known.has(id)),
  );
}
