import type {
  EntityChange,
  EntityChangeSet,
  LocalChanges,
  NamedChange,
} from '../core/entities/entity-changes';
import type { EntityId, EntityRecord, EntityTypeDescription } from '../core/entities/entity-slice';
import { parseJson } from '../core/utility/records/json';
import { isEmptyObject } from '../core/utility/records/records';
import type { EntityDelete, EntityWrite } from './storage-records';

type Collected = EntityChange & { readonly items: EntityRecord[] };

/**
 * Puts together what the worker reports in portions. What the technician writes or deletes meanwhile is newer
 * than the report and wins, as it does in the tables.
 */
export class IncomingChanges {
  private readonly changes = new Map<string, Collected>();
  private readonly types = new Map<string, EntityTypeDescription>();
  /** By entity type and id; null for what was deleted. */
  private readonly writtenMeanwhile = new Map<string, Map<string, EntityRecord | null>>();

  /** Each change with the description of its type, which comes with the first of them alone. */
  describe(portion: readonly NamedChange[]): NamedChange[] {
    return portion.map(([name, change]) => {
      if (change.type) this.types.set(name, change.type);
      const type = this.types.get(name);
      return [name, type ? { ...change, type } : change];
    });
  }

  add(portion: readonly NamedChange[]): void {
    for (const [name, { items = [], ...change }] of portion) {
      const known = this.changes.get(name) ?? { ...change, items: [] };
      this.changes.set(name, known);
      known.items.push(...items);
    }
  }

  noteWritten(writes: readonly EntityWrite[]): void {
    for (const { entityName, updated } of writes) {
      for (const { id, data } of updated) this.note(entityName, id, parseJson<EntityRecord>(data) ?? {});
    }
  }

  noteDeleted(deletes: readonly EntityDelete[]): void {
    for (const { entityName, deleted } of deletes) {
      for (const id of deleted) this.note(entityName, id, null);
    }
  }

  toChangeSet(idFieldOf: (entityName: string) => string): EntityChangeSet {
    return Object.fromEntries(
      [...this.changes].map(([name, change]) => {
        const written = this.writtenMeanwhile.get(name);
        return [name, written ? layOver(change, written, idFieldOf(name)) : change];
      }),
    );
  }

  /**
   * The records of the report that were written meanwhile, as changes without fields: what was written knows nothing of
   * the other fields that came.
   */
  overwritten(idFieldOf: (entityName: string) => string): LocalChanges {
    const overwritten = [...this.writtenMeanwhile].map(([name, written]) => {
      const items = this.changes.get(name)?.items ?? [];
      const ids = items.map((item) => String(item[idFieldOf(name)])).filter((id) => written.get(id));
      return [name, Object.fromEntries(ids.map((id) => [id, {}]))] as const;
    });
    return Object.fromEntries(overwritten.filter(([, records]) => !isEmptyObject(records)));
  }

  private note(entityName: string, id: EntityId, record: EntityRecord | null): void {
    const written = this.writtenMeanwhile.get(entityName) ?? new Map<string, EntityRecord | null>();
    this.writtenMeanwhile.set(entityName, written.set(String(id), record));
  }
}

function layOver(
  change: Collected,
  written: ReadonlyMap<string, EntityRecord | null>,
  idField: string,
): EntityChange {
  const items = change.items.map((item) => written.get(String(item[idField])) ?? item);
  return { ...change, items: items.filter((item) => written.get(String(item[idField])) !== null) };
}
