import type { SyncContext } from '../../core/entities/sync-context';
import { EntitySchema } from '../../core/entities/entity-schema';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { sliceOf } from './entities-state.model';

/** What the database holds after start-up, or what a synchronisation has changed in it. */
export class ApplyWorkerChange {
  static readonly type = '[EntitiesState] ApplyWorkerChange';
  constructor(readonly changes: EntityChangeSet) {}

  /** What the log gets: how much has arrived. The records are encrypted on the device and stay so. */
  toJSON(): unknown {
    const counts = Object.entries(this.changes).flatMap(([name, { items = [], deletedKeys = [] }]) =>
      items.length || deletedKeys.length
        ? [[name, { items: items.length, deletedKeys: deletedKeys.length }]]
        : [],
    );
    return { changes: Object.fromEntries(counts) };
  }
}

export class CreateOrReplace {
  static readonly type = '[EntitiesState] CreateOrReplace';
  constructor(
    readonly entityName: string,
    readonly data: readonly EntityRecord[],
  ) {}

  toJSON(): unknown {
    const { entityName, data } = this;
    const idField = sliceOf(EntitySchema, entityName)?.idField ?? 'GUID';
    return { entityName, ids: data.map((record) => record[idField]), fields: fieldsOf(data) };
  }
}

export class Remove {
  static readonly type = '[EntitiesState] Remove';
  constructor(
    readonly entityName: string,
    readonly ids: EntityId | readonly EntityId[],
  ) {}
}

export class Update {
  static readonly type = '[EntitiesState] Update';
  constructor(
    readonly entityName: string,
    readonly ids: EntityId | readonly EntityId[],
    readonly data: EntityRecord,
  ) {}

  toJSON(): unknown {
    const { entityName, ids, data } = this;
    return { entityName, ids, fields: fieldsOf([data]) };
  }
}

export class SetActive {
  static readonly type = '[EntitiesState] Set Active';

  /**
   * @param processGuid the process in whose steps the record is chosen; without one that shown on the page
   * @param syncContext where it was fetched from, if it is none of the technician's own
   */
  constructor(
    readonly entityName: string,
    readonly id: EntityId | null,
    readonly processGuid?: string,
    readonly syncContext?: SyncContext,
  ) {}
}

/** The log tells which fields changed, never to what: records speak of customers. */
function fieldsOf(records: readonly EntityRecord[]): string[] {
  return [...new Set(records.flatMap((record) => Object.keys(record)))];
}
