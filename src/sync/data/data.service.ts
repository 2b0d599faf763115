import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { isSameDay } from 'date-fns';
import { DataType } from '../../core/entities/data-type';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import type { Task } from '../../core/entities/entity-types';
import { isTemporaryId } from '../../core/entities/next-free-negative-id';
import { SyncContext } from '../../core/entities/sync-context';
import { isEmptyObject } from '../../core/utility/records/records';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { SetLastMobileDataSync } from '../../state/app/app.actions';
import { ApplyWorkerChange } from '../../state/entities/entities.actions';
import { EntitiesStateToken } from '../../state/entities/entities-state.model';
import { selectEntityById, selectEntitySlice } from '../../state/entities/entities.selectors';
import { EntityDefinitionsService } from '../../state/entities/entity-definitions.service';
import { RenumberRecord } from '../../state/oxel/oxel-engine.actions';
import { selectRootProcessConfigs } from '../../state/oxel/oxel.selectors';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';
import type { EntityIdInfo, UpsertOptions, WriteRow } from '../../storage/storage-records';
import { AuthService } from '../authentication/auth.service';
import { LoginSubject } from '../authentication/login-subject';
import { RequestQueue } from '../queue/request-queue';
import type { QVResponse } from '../transport/qv-response';
import { SendProblemService } from '../transport/send-problem.service';
import { GivenNumbers } from './given-numbers';
import { RecordDrafts } from './record-drafts';
import { recordText } from './record-text';
import { RemovedProcessService } from './removed-process.service';
import { findReplacedServices } from './replaced-services';
import { SyncContextService } from './sync-context.service';

/** What the screens beside the technician's own day load. */
const entitiesOnDemand = {
  [SyncContext.CallPool]: ['Task'],
  [SyncContext.CustomerBase]: [
    'Customer',
    'Task',
    'TaskType',
    'Attachments',
    'Report',
    'ReportData',
    'ReportTemplateData',
    'Translation',
    'TranslationKey',
  ],
  [SyncContext.CustomerList]: ['Customer'],
};

/** Carries records between the entity store, the local database and the synchronisation. */
@Injectable({ providedIn: 'root' })
export class DataService {
  private readonly store = inject(Store);
  private readonly database = inject(DatabaseService);
  private readonly requestQueue = inject(RequestQueue);
  private readonly syncContext = inject(SyncContextService);
  private readonly entityDefinitions = inject(EntityDefinitionsService);
  private readonly drafts = inject(RecordDrafts);
  private readonly givenNumbers = inject(GivenNumbers);
  private readonly removedProcesses = inject(RemovedProcessService);
  private readonly auth = inject(AuthService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly problems = inject(SendProblemService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly logFile = inject(FileLogService);

  constructor() {
    this.database.dataChanges.subscribe((changes) => this.receiveWorkerChange(changes));
    // A start without network brings records too, but no news.
    this.requestQueue.synchronised.subscribe(() =>
      this.store.dispatch(new SetLastMobileDataSync(new Date())),
    );
  }

  sync(): Promise<void> {
    return this.requestQueue.forceSync();
  }

  /** Loads what is stored on the device into the entity store. */
  async reportAppStart(): Promise<void> {
    this.logFile.writeLogMessage(`app start with version ${this.appSettings.appVersion}`);
    await this.database.appStart(this.syncContext.getRecordsOfCustomers());
  }

  /**
   * The fields named in `propsToWrite` go to the server with the next synchronisation. Those of a record that the office
   * hasn't numbered yet wait for its number.
   */
  async upsert(
    entityName: string,
    records: readonly EntityRecord[],
    propsToWrite?: readonly string[],
    options: UpsertOptions = {},
  ): Promise<void> {
    const stored = this.drafts.follow(entityName, records, propsToWrite);
    const updated = stored.flatMap((record) => this.toRow(entityName, record, propsToWrite));
    if (!updated.length) return;
    const context = this.syncContext.getActiveSyncContext();
    const isChangePending = await this.database.upsertMany([{ entityName, updated }], context, options);
    if (isChangePending && options.immediateWrite) await this.requestQueue.startSync();
  }

  async deleteData(idsByEntity: Readonly<Record<string, readonly EntityId[]>>): Promise<void> {
    for (const [entityName, ids] of Object.entries(idsByEntity)) this.drafts.forget(entityName, ids);
    const deletes = Object.entries(idsByEntity).map(([entityName, ids]) => ({
      entityName,
      deleted: ids.map(String),
    }));
    await this.database.removeMany(deletes, this.syncContext.getActiveSyncContext());
  }

  /**
   * Clears the device for the next user. Unless everything goes, the tables stay that the workflow wants to keep.
   */
  async deleteAll(everything = false, keepLogin = false): Promise<void> {
    const kept = everything ? [] : this.entitiesToKeep();
    this.logFile.writeLogMessage('clearing data');
    this.requestQueue.stopPeriodicSync();
    await this.requestQueue.clearQueueMemory();
    if (!keepLogin) await this.auth.resetAuthorization();
    await this.database.clearData(keepLogin ? [...kept, 'settings'] : kept);
    // What was added meanwhile was the last user's too.
    await this.requestQueue.clearQueueMemory();
    if (everything) this.forgetRecords();
  }

  /** The device has another server now. A logout empties all stores itself. */
  private forgetRecords(): void {
    const slices = Object.entries(this.store.selectSnapshot(EntitiesStateToken));
    const changes = slices.map(([name, { ids }]) => [name, { deletedKeys: ids }]);
    this.store.dispatch(new ApplyWorkerChange(Object.fromEntries(changes)));
  }

  /**
   * Makes the entity types of the workflow known and fetches their records. Null, like an answer without
   * success, means that they did not come.
   */
  async registerEntities(names: readonly string[]): Promise<QVResponse | null> {
    const entitiesPerSyncContext = { [SyncContext.Default]: names, ...entitiesOnDemand };
    const entityIdFields = this.getEntityIdFields(Object.values(entitiesPerSyncContext).flat());
    await this.database.addEntitiesToCache({ entitiesPerSyncContext, entityIdFields });
    // A day that begins without network goes on with synchronisations all the same.
    if (this.loginSubject.value) this.requestQueue.startPeriodicSync();
    const answer = await this.requestQueue.synchronise();
    if (answer?.success) this.requestQueue.startPeriodicSync();
    return answer;
  }

  /**
   * Fetches a call that is not among those of the day; to be called inside a customer's process. It is stored, so that
   * the work on it goes on after a restart without network.
   */
  async loadCallById(id: number): Promise<QVResponse | null> {
    const syncContext = SyncContext.CustomerBase;
    await this.database.writeCacheItemIdToLoad({ id, entityName: 'Task', syncContext });
    const answer = await this.requestQueue.synchronise();
    const call = this.store.selectSnapshot(selectEntityById('Task', id));
    if (call) await this.storeCall(call, syncContext);
    return answer;
  }

  /** For a call of the pool that has become the technician's own: the pool's answers no longer take it away. */
  keepAsOwn(call: Task): Promise<void> {
    return this.storeCall(call, SyncContext.Default);
  }

  /** True when the report has arrived. What the device holds goes along only with today's log. */
  async sendProblem(pickedDay: Date, logFileContent: string): Promise<boolean> {
    const sendCurrentData = isSameDay(pickedDay, new Date());
    return this.problems.sendProblem({
      pickedDay,
      logFileContent,
      sendCurrentData,
      snapshot: sendCurrentData ? this.store.snapshot() : null,
      data: sendCurrentData ? await this.database.selectAll() : {},
    });
  }

  private receiveWorkerChange(changes: EntityChangeSet): void {
    if (isEmptyObject(changes)) return;
    this.followReplacedServices(changes);
    this.removedProcesses.finishProcessesOf(changes);
    this.store.dispatch(new ApplyWorkerChange(this.drafts.layOver(changes)));
  }

  /** What was entered on a planned service, or measures its time, goes on with the line that has taken its place. */
  private followReplacedServices(changes: EntityChangeSet): void {
    const entities = this.store.selectSnapshot(EntitiesStateToken);
    for (const number of findReplacedServices(changes, entities)) {
      this.givenNumbers.note(number);
      this.store.dispatch(new RenumberRecord(number.entityName, number.from, number.to));
    }
  }

  private async storeCall(call: Task, context: SyncContext): Promise<void> {
    await this.database.upsertMany([{ entityName: 'Task', updated: this.toRow('Task', call) }], context);
  }

  private toRow(entityName: string, record: EntityRecord, propsToWrite?: readonly string[]): WriteRow[] {
    const id = this.entityDefinitions.getId(entityName, record);
    if (id === null) {
      this.logFile.writeLogError(`upsert: a record of ${entityName} has no id`);
      return [];
    }
    const isTold = propsToWrite && !isTemporaryId(id);
    return [{ id, data: recordText(record), ...(isTold && { propsToWrite }) }];
  }

  private entitiesToKeep(): string[] {
    const entities = this.store.selectSnapshot(selectRootProcessConfigs)?.['entitiesToKeep'];
    return ((entities ?? []) as { entityToKeep: string }[]).map(({ entityToKeep }) => entityToKeep);
  }

  private getEntityIdFields(names: readonly string[]): Record<string, EntityIdInfo> {
    return Object.fromEntries([...new Set(names)].map((name) => [name, this.getEntityDefinition(name)]));
  }

  /** Empty for a type that the server has yet to describe. */
  private getEntityDefinition(name: string): EntityIdInfo {
    const slice = this.store.selectSnapshot(selectEntitySlice(name));
    if (!slice) return { idField: '', modifiedField: '' };
    const { idField, modifiedField, fields } = slice;
    return { idField, idType: fields[idField]?.type ?? DataType.TInt, modifiedField };
  }
}
