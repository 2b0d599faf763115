import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';

/** What the database holds after start-up, or what a synchronisation has changed in it. */
export class ApplyWorkerChange {
  static readonly type = '[EntitiesState] ApplyWorkerChange';
  constructor(readonly changes: EntityChangeSet) {}

  /** What the log gets: how much has arrived. The records are encrypted on the device and stay so. */
  toJSON(): unknown {
    const counts = Object.entries(this.changes).map(([name, { items = [], deletedKeys = [] }]) => [
      name,
      { items: items.length, deletedKeys: deletedKeys.length },
    ]);
    return { changes: Object.fromEntries(counts) };
  }
}

export class CreateOrReplace {
  static readonly type = '[EntitiesState] CreateOrReplace';
  constructor(
    readonly entityName: string,
    readonly data: readonly EntityRecord[],
  ) {}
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
}

export class SetActive {
  static readonly type = '[EntitiesState] Set Active';
  constructor(
    readonly entityName: string,
    readonly id: EntityId | null,
  ) {}
}
