import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import {
  distinctUntilChanged,
  filter,
  finalize,
  map,
  type Observable,
  ReplaySubject,
  share,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import type { LocalChanges, ReportedChanges } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import type { EntityRecordOf } from '../../core/entities/entity-types';
import { negativeIdsOf, nextFreeNegativeIds } from '../../core/entities/next-free-negative-id';
import type { EntityGroup } from '../../core/entities/relations/entity-group';
import type { IdFilter } from '../../core/entities/relations/join-entities-by-path';
import { memoize } from '../../core/utility/functions/memoize';
import { isDefined } from '../../core/utility/values/type-tests';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { CreateOrReplace, Remove, SetActive, Update } from '../../state/entities/entities.actions';
import {
  selectEntitiesMap,
  selectEntityById,
  selectEntityGroups,
  selectHasNoRecords,
  selectTranslatedEntityList,
} from '../../state/entities/entities.selectors';
import { EntityDefinitionsService } from '../../state/entities/entity-definitions.service';
import type { WorkLevel } from '../../state/oxel/work-levels';
import { FileLogService } from '../../storage/log/file-log.service';
import type { RecordName } from '../../storage/drafts/drafts';
import type { UpsertOptions } from '../../storage/storage-records';
import { LoginSubject } from '../authentication/login-subject';
import { RequestQueue } from '../queue/request-queue';
import { DataService } from './data.service';
import { findRecordAt, type ResolvedEntityContext } from './find-record-at';
import { GivenNumbers } from './given-numbers';
import { RecordDrafts } from './record-drafts';
import { type EntitySelectorContext, resolveEntityContext } from './resolve-entity-context';
import { selectSurroundings } from './surroundings';

type Changes<Name extends string> = Partial<EntityRecordOf<Name>>;

/** Screens that follow each other share what they read. */
const keptForNextScreen = 500;

/**
 * Finds the records that belong to a process, and changes records: in the entity store at once, in the local
 * database behind it. What a change returns goes with the request that tells the server, so that no
 * synchronisation before it can undo the change.
 */
@Injectable({ providedIn: 'root' })
export class EntityDataService {
  private readonly store = inject(Store);
  private readonly dataService = inject(DataService);
  private readonly requestQueue = inject(RequestQueue);
  private readonly drafts = inject(RecordDrafts);
  private readonly givenNumbers = inject(GivenNumbers);
  private readonly entityDefinitions = inject(EntityDefinitionsService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly logFile = inject(FileLogService);

  private readonly sharedGroups = new Map<string, Observable<readonly EntityGroup[]>>();

  // Selectors remember what they gave last, so those asked for again and again are kept.
  private surroundingsOf = keepSurroundings();
  private groupsOf = keepGroups();

  constructor() {
    // And they remember what they read: all the records of the last technician.
    inject(LoginSubject).subscribe(() => {
      this.surroundingsOf = keepSurroundings();
      this.groupsOf = keepGroups();
    });
  }

  resolveContext(
    entityName: string,
    context: EntitySelectorContext,
    cutAtEntity = true,
  ): ResolvedEntityContext {
    const around = this.store.selectSnapshot(this.surroundingsOf(context.parentGuid ?? ''));
    return resolveEntityContext(entityName, context, around, cutAtEntity);
  }

  getEntityFromGroups<Name extends string>(
    groups: readonly EntityGroup[],
    entityName: Name,
  ): EntityRecordOf<Name>[] {
    return groups.map((group) => group[entityName]).filter(isDefined) as EntityRecordOf<Name>[];
  }

  selectEntitiesByContext<Name extends string>(context: EntitySelectorContext, entityName: Name) {
    return this.selectEntityGroupsByContext(context, entityName).pipe(
      map((groups) => this.getEntityFromGroups(groups, entityName)),
    );
  }

  getEntitiesByContext<Name extends string>(context: EntitySelectorContext, entityName: Name) {
    return this.readRecords(entityName, this.resolveContext(entityName, context));
  }

  selectAllEntityItems<Name extends string>(entityName: Name) {
    return this.store.select(selectTranslatedEntityList(entityName));
  }

  getAllEntityItems<Name extends string>(entityName: Name) {
    return this.store.selectSnapshot(selectTranslatedEntityList(entityName));
  }

  /** The records by their ids, with the keys of their texts as they came. */
  getEntitiesMap<Name extends string>(entityName: Name) {
    return this.store.selectSnapshot(selectEntitiesMap(entityName));
  }

  selectEntityGroupsByPath(path: readonly string[], mainEntity: string, ids: IdFilter = []) {
    return this.store.select(selectEntityGroups(path, mainEntity, [], ids));
  }

  getEntityGroupsByPath(path: readonly string[], mainEntity: string, ids: IdFilter = []) {
    return this.store.selectSnapshot(selectEntityGroups(path, mainEntity, [], ids));
  }

  /** The records of the context, each with what is looked up from it. Ends at logout. */
  selectEntityGroupsByContext(
    context: EntitySelectorContext,
    entityName: string,
  ): Observable<readonly EntityGroup[]> {
    const { parentGuid, selectedEntityName, selectedEntityId, resolveList } = context;
    const key = JSON.stringify([parentGuid, selectedEntityName, selectedEntityId, resolveList, entityName]);
    const shared = this.sharedGroups.get(key) ?? this.shareGroups(key, context, entityName);
    this.sharedGroups.set(key, shared);
    return shared;
  }

  getEntityGroupsByContext(context: EntitySelectorContext, entityName: string): readonly EntityGroup[] {
    const resolved = this.resolveContext(entityName, context, false);
    return this.store.selectSnapshot(this.groupsOf(entityName, resolved));
  }

  /** The record of a type that a step means: for its texts, conditions and fields, and for what it reports. */
  selectActive<Name extends string>(context: EntitySelectorContext, entityName: Name) {
    return this.selectEntitiesByContext(context, entityName).pipe(
      map(([first]) => first ?? null),
      distinctUntilChanged(),
    );
  }

  getActive<Name extends string>(
    context: EntitySelectorContext,
    entityName: Name,
  ): EntityRecordOf<Name> | null {
    return this.getEntitiesByContext(context, entityName)[0] ?? null;
  }

  /** None where nothing leads to one: neither hours nor texts must go to just any tour or customer. */
  getChosen<Name extends string>(
    context: EntitySelectorContext,
    entityName: Name,
  ): EntityRecordOf<Name> | null {
    return this.resolveContext(entityName, context).id.length ? this.getActive(context, entityName) : null;
  }

  /** The number of the record that a step means, also while the phone doesn't hold that record. */
  getMeantId(context: EntitySelectorContext, entityName: string): EntityId | null {
    const { path, id } = this.resolveContext(entityName, context);
    return path.length === 1 ? (id[0] ?? null) : null;
  }

  /** Whether the office has taken away the record that a step means: nothing is left to report of it. */
  isTakenAway(context: EntitySelectorContext, entityName: string): boolean {
    const id = this.getMeantId(context, entityName);
    return id !== null && !this.getById(entityName, id) && !this.store.selectSnapshot(selectHasNoRecords);
  }

  /** The active one of a step that has these records around it, also where the store doesn't know that step yet. */
  getRecordAt<Name extends string>(levels: readonly WorkLevel[], entityName: Name) {
    const around = this.store.selectSnapshot(this.surroundingsOf(''));
    return this.readRecords(entityName, findRecordAt(entityName, { ...around, levels }))[0] ?? null;
  }

  /** Chooses a record for the steps of a process and those behind it; without a guid for the one shown on the page. */
  setActiveId(entityName: string, id: EntityId | null, parentGuid?: string): Observable<void> {
    return this.store.dispatch(new SetActive(entityName, id, parentGuid));
  }

  getActiveId(context: EntitySelectorContext, entityName: string): EntityId | null {
    const active: EntityRecord | null = this.getActive(context, entityName);
    return active && this.entityDefinitions.getId(entityName, active);
  }

  getById<Name extends string>(entityName: Name, id: EntityId | null | undefined) {
    return this.store.selectSnapshot(selectEntityById(entityName, id));
  }

  /** The number for a new record until the server gives it one. `taken` are those handed out beside it. */
  nextTemporaryId(entityName: string, taken: readonly number[] = []): number {
    return this.nextTemporaryIds(entityName, 1, taken)[0];
  }

  nextTemporaryIds(entityName: string, count: number, taken: readonly number[] = []): number[] {
    const queued = this.requestQueue.toArray().map(({ localChanges }) => localChanges);
    const records = this.getEntitiesMap(entityName);
    const meant = [
      ...negativeIdsOf(entityName, queued),
      ...this.drafts.namedIds(entityName),
      ...this.givenNumbers.firstOnes(entityName),
    ];
    return nextFreeNegativeIds(count, records, [...taken, ...meant]);
  }

  /** Changes fields of a record that a request of its own carries to the server. */
  update<Name extends string>(entityName: Name, id: EntityId, changes: Changes<Name>): LocalChanges {
    const record = this.updateAndGetById(entityName, id, changes);
    return record ? this.doUpsert(entityName, record, changes) : {};
  }

  /** Changes fields that no request carries yet: they lie over whatever the server sends until one does. */
  draft<Name extends string>(entityName: Name, ids: readonly EntityId[], changes: Changes<Name>): void {
    const known = ids.filter((id) => this.getById(entityName, id));
    if (!known.length) return;
    this.store.dispatch(new Update(entityName, known, changes));
    this.drafts.change(entityName, known, changes);
  }

  /**
   * Stores records that were made here and that no request carries yet.
   *
   * @param about the records that they belong to
   */
  draftNew<Name extends string>(
    entityName: Name,
    records: readonly EntityRecordOf<Name>[],
    about: readonly RecordName[] = [],
  ): void {
    this.store.dispatch(new CreateOrReplace(entityName, records));
    this.drafts.add(entityName, records, about);
  }

  /** Changes fields of a record that the next synchronisation carries to the server. */
  updateAndWrite<Name extends string>(
    entityName: Name,
    id: EntityId,
    changes: Changes<Name>,
    options?: UpsertOptions,
  ): LocalChanges {
    const record = this.updateAndGetById(entityName, id, changes);
    return record ? this.doUpsertAndWrite(entityName, record, changes, options) : {};
  }

  delete(entityName: string, ids: readonly EntityId[]): ReportedChanges {
    this.store.dispatch(new Remove(entityName, ids));
    void this.dataService.deleteData({ [entityName]: ids });
    return { [entityName]: Object.fromEntries(ids.map((id) => [id, null])) };
  }

  upsert<Name extends string>(entityName: Name, records: readonly EntityRecordOf<Name>[]): LocalChanges {
    this.store.dispatch(new CreateOrReplace(entityName, records));
    void this.dataService.upsert(entityName, records);
    return this.createLocalChangesObject(entityName, records, records);
  }

  upsertAndWrite<Name extends string>(
    entityName: Name,
    records: readonly EntityRecordOf<Name>[],
    fields: readonly (keyof EntityRecordOf<Name> & string)[],
    options?: UpsertOptions,
  ): LocalChanges {
    this.store.dispatch(new CreateOrReplace(entityName, records));
    void this.dataService.upsert(entityName, records, fields, options);
    return this.createLocalChangesObject(entityName, records, records);
  }

  /** Null, with a line in the log, when the store has no such record: half a record must not be stored. */
  updateAndGetById<Name extends string>(
    entityName: Name,
    id: EntityId,
    changes: Changes<Name>,
  ): EntityRecordOf<Name> | null {
    const record = this.getById(entityName, id);
    if (!record) {
      this.logFile.writeLogMessage(`update: there is no ${entityName} with id ${id}`);
      return null;
    }
    this.store.dispatch(new Update(entityName, id, changes));
    const changed = this.getById(entityName, id);
    // Who changes a record while another change is told of is put off: the store still shows it as it was.
    return changed === record ? { ...record, ...changes } : changed;
  }

  /** Stores a record that the entity store holds already. */
  doUpsert(entityName: string, record: EntityRecord, changes: EntityRecord): LocalChanges {
    void this.dataService.upsert(entityName, [record]);
    return this.createLocalChangesObject(entityName, [record], [changes]);
  }

  doUpsertAndWrite(
    entityName: string,
    record: EntityRecord,
    changes: EntityRecord,
    options?: UpsertOptions,
  ): LocalChanges {
    void this.dataService.upsert(entityName, [record], Object.keys(changes), options);
    return this.createLocalChangesObject(entityName, [record], [changes]);
  }

  createLocalChangesObject(
    entityName: string,
    records: readonly EntityRecord[],
    changes: readonly EntityRecord[],
  ): LocalChanges {
    const changesById = records.map((record, at) => [
      String(this.entityDefinitions.getId(entityName, record)),
      changes[at],
    ]);
    return { [entityName]: Object.fromEntries(changesById) };
  }

  private readRecords<Name extends string>(entityName: Name, resolved: ResolvedEntityContext) {
    const groups = this.store.selectSnapshot(this.groupsOf(entityName, resolved));
    return this.getEntityFromGroups(groups, entityName);
  }

  private shareGroups(
    key: string,
    context: EntitySelectorContext,
    entityName: string,
  ): Observable<readonly EntityGroup[]> {
    const loggedOut = this.appSettings.selectActiveResourceId.pipe(filter((resource) => !resource));
    return this.store.select(selectSurroundings(context.parentGuid ?? '')).pipe(
      map((around) => resolveEntityContext(entityName, context, around, false)),
      distinctUntilChanged((a, b) => JSON.stringify(a) === JSON.stringify(b)),
      switchMap(({ path, id }) => this.selectEntityGroupsByPath(path, entityName, id)),
      takeUntil(loggedOut),
      finalize(() => this.sharedGroups.delete(key)),
      share({
        connector: () => new ReplaySubject(1),
        resetOnRefCountZero: () => timer(keptForNextScreen),
      }),
    );
  }
}

function keepSurroundings() {
  return memoize(selectSurroundings);
}

function keepGroups() {
  return memoize((main: string, { path, id }: ResolvedEntityContext) =>
    selectEntityGroups(path, main, [], id),
  );
}
