import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityChangeSet, ReportedChanges } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { findReference } from '../../core/entities/relations/find-lookup-pair';
import { isTemporaryId } from '../../core/entities/next-free-negative-id';
import { SyncContext } from '../../core/entities/sync-context';
import { groupBy } from '../../core/utility/records/lists';
import { isEmptyObject, omitKeys, pickKeys } from '../../core/utility/records/records';
import { Remove } from '../../state/entities/entities.actions';
import { EntitiesStateToken } from '../../state/entities/entities-state.model';
import { selectEntityById } from '../../state/entities/entities.selectors';
import { EntityDefinitionsService } from '../../state/entities/entity-definitions.service';
import { selectHasWorkflow } from '../../state/oxel/has-workflow';
import { DatabaseService } from '../../storage/database.service';
import { Drafts, type RecordName } from '../../storage/drafts/drafts';
import type { NumberedRecord } from '../queue/machine/indexed-queue';
import { layDraftsOver, type RecordDraft } from './lay-drafts-over';
import { recordText } from './record-text';

/*
 * What the server sends of a record is the lowest of five layers, each over those before it:
 * 1. the server's answer (`mergeAnswer`, in the worker, up to the third layer);
 * 2. what requests in the queue have yet to tell, in their order (`reapplyQueuedChanges`);
 * 3. values that wait for a synchronisation (`layChangesOver`);
 * 4. whole records that were written here while the answer was on its way (`IncomingChanges`);
 * 5. drafts, which nothing carries to the server yet (here).
 */

const kind = 'records';

/**
 * What was entered on records, and records that were made here, until a request tells of it. The server doesn't know
 * better, it doesn't know yet: all this lies over whatever it sends, and over what the tables hold.
 */
@Injectable({ providedIn: 'root' })
export class RecordDrafts {
  private readonly store = inject(Store);
  private readonly database = inject(DatabaseService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly drafts = inject(Drafts);

  /** What was entered on a record and isn't told yet. */
  find(entityName: string, id: EntityId): EntityRecord | undefined {
    return this.draftOf(entityName, id)?.fields;
  }

  /**
   * What was entered for a call, or for what hangs on it, and waits for a request to tell it. What waits for no more than
   * the record's number goes by itself.
   */
  ofCall(callNr: EntityId): readonly RecordDraft[] {
    const slices = this.store.selectSnapshot(EntitiesStateToken);
    const aboutCall = new Set(this.drafts.about(kind, ['Task', callNr]).map(({ name }) => name));
    return this.drafts
      .all<RecordDraft>(kind)
      .filter(({ value }) => !isEmptyObject(value.fields))
      .filter(({ name, value: { entityName, id } }) => {
        const field = findReference(slices, entityName, 'Task')?.field ?? '';
        return aboutCall.has(name) || slices[entityName]?.entities[id]?.[field] === callNr;
      })
      .map(({ value }) => value);
  }

  /**
   * The ids of the records made here, also of those whose call isn't loaded, and of all that something half done is about:
   * what was typed for a record outlasts it.
   */
  namedIds(entityName: string): readonly number[] {
    const drafts = this.drafts.all<RecordDraft>(kind).map(({ value }) => value);
    const made = drafts.filter((draft) => draft.isNew && draft.entityName === entityName);
    return [...made.map(({ id }) => id), ...this.drafts.idsAbout(entityName)].map(Number);
  }

  /** @param about the records that the new ones belong to */
  add(entityName: string, records: readonly EntityRecord[], about: readonly RecordName[]): void {
    const made = records.map((fields) => ({ id: this.idOf(entityName, fields), fields, isNew: true }));
    this.keep(entityName, made, about);
  }

  change(entityName: string, ids: readonly EntityId[], changes: EntityRecord): void {
    const changed = ids.map((id) => {
      const known = this.draftOf(entityName, id);
      return { ...known, id, fields: { ...known?.fields, ...changes } };
    });
    this.keep(entityName, changed);
  }

  /**
   * Takes note of records as they are written, which is the latest. Gives those that belong into their table.
   *
   * @param toTell the names of the fields that a synchronisation shall take to the server
   */
  follow(
    entityName: string,
    written: readonly EntityRecord[],
    toTell: readonly string[] = [],
  ): readonly EntityRecord[] {
    const drafts = written.map((record) => this.draftOf(entityName, this.idOf(entityName, record)));
    const changed = written.flatMap((record, at) => {
      const id = this.idOf(entityName, record);
      const draft = drafts[at];
      const due = isTemporaryId(id) ? toTell : [];
      if (!draft && !due.length) return [];
      const fields = draft?.isNew ? record : pickKeys(record, Object.keys(draft?.fields ?? {}));
      const dueWithNumber = [...new Set([...(draft?.dueWithNumber ?? []), ...due])];
      return { ...draft, id, fields, ...(dueWithNumber.length && { dueWithNumber }) };
    });
    this.keep(entityName, changed);
    return written.filter((_record, at) => !drafts[at]?.isNew);
  }

  forget(entityName: string, ids: readonly EntityId[]): void {
    const names = ids.map((id) => nameOf(entityName, id));
    void this.drafts.forget(kind, names);
  }

  /** From now on a request answers for what it tells; it is stored in the same go. */
  handOver(reported: ReportedChanges): void {
    for (const [entityName, records] of Object.entries(reported)) {
      const drafts = Object.keys(records).flatMap((id) => this.draftOf(entityName, id) ?? []);
      const left = drafts.map((draft) => {
        const told = draft.isNew ? draft.fields : (records[draft.id] ?? draft.fields);
        return { ...draft, isNew: undefined, fields: omitKeys(draft.fields, Object.keys(told)) };
      });
      this.keep(entityName, left);
      this.putIntoTable(
        entityName,
        drafts.filter(({ isNew }) => isNew),
      );
    }
  }

  /** The names of the fields that were to go to the server while the record had no number there. */
  dueWithNumber(entityName: string, id: EntityId): readonly string[] {
    return this.draftOf(entityName, id)?.dueWithNumber ?? [];
  }

  /** The server has given the record its number. */
  renumber({ entityName, from, to }: NumberedRecord): void {
    const entered = this.find(entityName, from);
    this.forget(entityName, [from]);
    if (entered) this.change(entityName, [to], entered);
  }

  /**
   * Ends what was entered for a call that is gone: nothing of it may come back with the call. The server sends anew what it
   * has of the records.
   *
   * @param isAllLost the technician was told so. Else what outlasts a call, such as an order of material, waits for its step.
   */
  discard(callNr: EntityId, isAllLost: boolean): void {
    const entered = isAllLost
      ? this.ofCall(callNr)
      : this.drafts.about<RecordDraft>(kind, ['Task', callNr]).map(({ value }) => value);
    for (const [entityName, drafts] of groupBy(entered, (draft) => draft.entityName)) {
      const ids = drafts.map(({ id }) => id);
      this.store.dispatch(new Remove(entityName, ids));
      this.forget(entityName, ids);
      void this.database.removeMany([{ entityName, deleted: ids.map(String) }], SyncContext.Default);
    }
    const records = entered.map(({ entityName, id }): RecordName => [entityName, id]);
    void this.drafts.forgetAbout([['Task', callNr], ...records]);
  }

  /**
   * The records as the technician has left them. What the office has deleted takes its drafts along, but for a call: those
   * of it go when he has been told.
   */
  layOver(changes: EntityChangeSet): EntityChangeSet {
    // Records also come while nobody is logged in, and the next one may be another technician.
    if (!this.store.selectSnapshot(selectHasWorkflow)) return changes;
    const deleted = Object.entries(changes)
      .filter(([name]) => name !== 'Task')
      .flatMap(([name, { deletedKeys = [] }]) => deletedKeys.map((id): RecordName => [name, id]));
    void this.drafts.forgetAbout(deleted);
    return layDraftsOver(changes, this.drafts.all(kind), this.store.selectSnapshot(EntitiesStateToken));
  }

  /** Those that hold nothing any more go. */
  private keep(
    entityName: string,
    drafts: readonly Omit<RecordDraft, 'entityName'>[],
    about?: readonly RecordName[],
  ): void {
    const isOver = ({ fields, dueWithNumber }: Pick<RecordDraft, 'fields' | 'dueWithNumber'>) =>
      isEmptyObject(fields) && !dueWithNumber?.length;
    const kept = drafts.filter((draft) => !isOver(draft));
    void this.drafts.keep(
      kind,
      kept.map((draft) => ({
        name: nameOf(entityName, draft.id),
        value: { ...draft, entityName },
        about: about ?? (draft.isNew ? undefined : [[entityName, draft.id]]),
        // Only marks, which no request takes along: the delivery that was begun stands for them.
        isDone: entityName === 'PurchasePackage',
      })),
    );
    this.forget(
      entityName,
      drafts.filter(isOver).map(({ id }) => id),
    );
  }

  private putIntoTable(entityName: string, drafts: readonly RecordDraft[]): void {
    const updated = drafts.flatMap(({ id }) => {
      const record = this.store.selectSnapshot(selectEntityById(entityName, id));
      return record ? { id, data: recordText(record) } : [];
    });
    if (updated.length) void this.database.upsertMany([{ entityName, updated }], SyncContext.Default);
  }

  private draftOf(entityName: string, id: EntityId): RecordDraft | undefined {
    return this.drafts.find<RecordDraft>(kind, nameOf(entityName, id));
  }

  private idOf(entityName: string, record: EntityRecord): EntityId {
    return this.definitions.getId(entityName, record) ?? '';
  }
}

function nameOf(entityName: string, id: EntityId): string {
  return JSON.stringify([entityName, String(id)]);
}
