import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { proxy } from 'comlink';
import { ReplaySubject, Subject } from 'rxjs';
import type {
  EntityChangeSet,
  LocalChanges,
  NamedChange,
  ReportedChanges,
} from '../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../core/entities/entity-slice';
import { SyncContext } from '../core/entities/sync-context';
import { delay } from '../core/utility/functions/functions';
import { giveWay } from '../core/utility/functions/give-way';
import { oneAfterAnother } from '../core/utility/functions/one-after-another';
import { isEmptyObject } from '../core/utility/records/records';
import { convertAhead } from '../state/entities/convert-items';
import { EntitiesStateToken, type EntitiesStateModel, sliceOf } from '../state/entities/entities-state.model';
import type { CacheItem } from './cache/cache-item';
import { DatabaseWorkerClient, pauseBeforeLoadingAgain, type RemoteDatabase } from './database-worker-client';
import { Drafts } from './drafts/drafts';
import { IncomingChanges } from './incoming-changes';
import { JointWrites } from './joint-writes';
import { FileLogService } from './log/file-log.service';
import type {
  CacheRegistration,
  DeletedEntities,
  EntityDelete,
  EntityWrite,
  IdToLoad,
  QueuedChanges,
  RecordsOfCustomers,
  UpsertOptions,
  WriteRow,
} from './storage-records';
import type { ChangeReceiver } from './worker/worker-listener';

/** The local database as the application sees it. Failed writes are logged and reach no screen. */
@Injectable({ providedIn: 'root' })
export class DatabaseService {
  private readonly worker = inject(DatabaseWorkerClient);
  private readonly jointWrites = inject(JointWrites);
  private readonly drafts = inject(Drafts);
  private readonly logFile = inject(FileLogService);
  private readonly store = inject(Store);
  private readonly changes = new Subject<EntityChangeSet>();
  private readonly inTurn = oneAfterAnother();
  private readonly started = new ReplaySubject<boolean>(1);
  private incoming: IncomingChanges | null = null;

  /** What the entity store has to take over; whoever subscribes gets what comes from then on. */
  readonly dataChanges = this.changes.asObservable();

  /** Emits true once the stored records are in the entity store, and false when they can't be read. */
  readonly appStarted = this.started.asObservable();

  constructor() {
    this.worker.failures.subscribe(({ error, context }) => this.logFile.writeLogError(error, context));
    this.worker.messages.subscribe((text) => this.logFile.writeLogMessage(text));
  }

  getCacheLocalChanges(): Promise<Partial<Record<SyncContext, CacheItem[]>>> {
    return this.worker.call(({ database }) => database.getCacheLocalChanges());
  }

  select<T = EntityRecord>(table: string, context: SyncContext): Promise<T[]> {
    return this.worker.call(({ database }) => database.select(table, context)) as Promise<T[]>;
  }

  /**
   * All records by their table, or none when they can't be read. They include the login: whoever hands them on leaves
   * out "settings".
   */
  async selectAll(): Promise<Record<string, EntityRecord[]>> {
    const work = this.worker.call(({ database }) => database.selectAll());
    return (await this.logFailure(work, 'reading all records failed')) ?? {};
  }

  async upsert(
    table: string,
    rows: readonly WriteRow[],
    context: SyncContext,
    options?: UpsertOptions,
  ): Promise<void> {
    const work = this.worker.call(({ database }) => database.upsert(table, rows, context, options));
    await this.logFailure(work, `upsert operation on table ${table} failed`);
  }

  /** Whether changes now wait for the server. */
  async upsertMany(
    writes: readonly EntityWrite[],
    context: SyncContext,
    options?: UpsertOptions,
  ): Promise<boolean> {
    const written = writes.map(({ entityName, updated }) =>
      JSON.stringify({ entityName, updated: updated.map(({ id }) => id) }),
    );
    this.logFile.writeLogMessage(`upsert: ${written.join(',')}`);
    this.incoming?.noteWritten(writes);
    const isChangePending = writes.some(({ updated }) => updated.some(({ propsToWrite }) => propsToWrite));
    const work = this.jointWrites.write({ writes, context, options }).then(() => isChangePending);
    return (await this.logFailure(work, 'upsert many failed')) ?? false;
  }

  async removeItems(table: string, ids: readonly EntityId[], context: SyncContext): Promise<void> {
    const work = this.worker.call(({ database }) => database.removeItems(table, ids, context));
    await this.logFailure(work, `remove operation on table ${table} failed`);
  }

  async removeMany(deletes: readonly EntityDelete[], context: SyncContext): Promise<void> {
    const deleted = deletes.map(({ entityName, deleted }) => JSON.stringify({ entityName, deleted }));
    this.logFile.writeLogMessage(`delete: ${deleted.join(',')}`);
    this.incoming?.noteDeleted(deletes);
    const work = this.jointWrites.write({ deletes, context });
    await this.logFailure(work, 'delete failed');
  }

  addEntitiesToCache(registration: CacheRegistration): Promise<void> {
    return this.worker.call(({ handlers }) => handlers.addEntitiesToCache(registration));
  }

  getCacheItems(context: SyncContext): Promise<CacheItem[]> {
    return this.worker.call(({ database }) => database.getCacheItems(context));
  }

  /** Lets the next synchronisation fetch the server's state of the records that were changed. */
  renewRecords(changed: ReportedChanges, context: SyncContext): Promise<void> {
    return this.worker.call(({ database }) => database.renewRecords(changed, context));
  }

  /** Nobody tells the server of these pending changes any more. */
  dropChanges(dropped: LocalChanges, context: SyncContext): Promise<void> {
    return this.worker.call(({ database }) => database.dropChanges(dropped, context));
  }

  writeCacheItemIdToLoad(idToLoad: IdToLoad): Promise<void> {
    return this.worker.call(({ database }) => database.writeCacheItemIdToLoad(idToLoad));
  }

  /**
   * Empties every table but those named, behind whatever is on its way to the entity store. A database that can't be
   * opened or emptied any more goes as a whole: clearing it is how the technician gets back to work.
   */
  clearData(keep: readonly string[]): Promise<void> {
    return this.inTurn(async () => {
      try {
        await this.worker.call(({ handlers }) => handlers.clearData(keep));
      } catch (error) {
        await this.worker.beginAnew();
        await this.drafts.storeAll();
        this.logFile.writeLogError(error, 'the database was made anew');
      }
      this.changes.next({});
    });
  }

  /**
   * Brings everything that is stored into the entity store, and is done when it is there. A start goes on also
   * without: a database that cannot be read ends in the log. But not at the first failure: synchronisations would
   * bring the changed records alone, as if there were no others.
   *
   * @param ofCustomers the server isn't asked whether they are the technician's own
   */
  async appStart(ofCustomers: RecordsOfCustomers = {}): Promise<void> {
    let isLoaded = await this.loadStored(ofCustomers);
    if (!isLoaded) {
      // By then a worker whose script was cut off on its way can be started anew.
      await delay(1.5 * pauseBeforeLoadingAgain);
      isLoaded = await this.loadStored(ofCustomers);
    }
    this.started.next(isLoaded);
  }

  /**
   * Takes over the answer to a synchronisation, as a record or as its text, and tells what it deleted. The queue is
   * read when the answer has its turn: whatever is added later is a write that comes later too.
   *
   * @param sent the changes that the synchronisation carried
   */
  async handleSyncResponse(
    answer: unknown,
    readQueue: () => readonly QueuedChanges[],
    context: SyncContext = SyncContext.Default,
    sent: LocalChanges = {},
  ): Promise<readonly DeletedEntities[]> {
    const { entitiesWithDelete, logs } = await this.receiveChanges(context, ({ handlers }, receive) => {
      const queued = readQueue().map(({ ws, localChanges }) => ({ ws, localChanges }));
      return handlers.handleSyncResponse(answer, { context, queued, sent }, receive);
    });
    for (const { message, timestamp } of logs) this.logFile.writeLogMessage(message, timestamp);
    return entitiesWithDelete;
  }

  private async loadStored(ofCustomers: RecordsOfCustomers): Promise<boolean> {
    const work = this.receiveChanges(SyncContext.Default, ({ handlers }, receive) =>
      handlers.appStart(receive, ofCustomers),
    ).then(() => true);
    return (await this.logFailure(work, 'loading the stored records failed')) ?? false;
  }

  /**
   * Collects what the worker reports and passes it on as one change. One report after the other, so that the
   * latest state is also the last to arrive.
   */
  private receiveChanges<T>(
    context: SyncContext,
    work: (worker: RemoteDatabase, receive: ChangeReceiver) => Promise<T>,
  ): Promise<T> {
    return this.inTurn(async () => {
      const incoming = (this.incoming = new IncomingChanges());
      try {
        const convertInTurn = oneAfterAnother();
        const receive = proxy((portion: readonly NamedChange[]) =>
          convertInTurn(async () => {
            incoming.add(await convertAhead(this.entities, incoming.describe(portion)));
            await giveWay();
          }),
        );
        const result = await this.worker.call((worker) => work(worker, receive));
        // Whoever takes the changes over lays them over.
        await this.drafts.ready;
        const idFieldOf = (name: string) => sliceOf(this.entities, name)?.idField ?? '';
        this.changes.next(incoming.toChangeSet(idFieldOf));
        await this.renewOverwritten(incoming.overwritten(idFieldOf), context);
        // What waits for the report, such as a screen to be drawn, gets a stretch of its own.
        await giveWay();
        return result;
      } finally {
        this.incoming = null;
      }
    });
  }

  /** The server has told its news of these records and would not do so again by itself. */
  private async renewOverwritten(records: LocalChanges, context: SyncContext): Promise<void> {
    if (isEmptyObject(records)) return;
    await this.logFailure(this.renewRecords(records, context), 'renewing records failed');
  }

  private get entities(): EntitiesStateModel {
    return this.store.selectSnapshot(EntitiesStateToken);
  }

  private async logFailure<T>(work: Promise<T>, context: string): Promise<T | null> {
    try {
      return await work;
    } catch (error) {
      this.logFile.writeLogError(error, context);
      return null;
    }
  }
}
