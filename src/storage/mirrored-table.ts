import type { EntityId } from '../core/entities/entity-slice';
import { SyncContext } from '../core/entities/sync-context';
import type { JointWrites } from './joint-writes';
import type { ContextWrites, WriteRow } from './storage-records';

const context = SyncContext.Default;

interface Mirroring<Row> {
  readonly table: string;
  readonly idOf: (row: Row) => EntityId;
  readonly toRow: (row: Row) => WriteRow;
  readonly reportFailure: (error: unknown) => void;
}

/**
 * A table that holds what the application has in memory. Only what differs is written, together with whatever else is
 * stored in the same go, and what could not be written is written the next time.
 */
export class MirroredTable<Row> {
  /** By the ids of the rows; null where it is uncertain after a failure. */
  private readonly stored = new Map<EntityId, Row | null>();

  constructor(
    private readonly jointWrites: JointWrites,
    private readonly mirroring: Mirroring<Row>,
  ) {}

  /** The table holds these rows. */
  note(rows: readonly Row[]): void {
    for (const row of rows) this.stored.set(this.mirroring.idOf(row), row);
  }

  /** For a table that was made anew. */
  forget(): void {
    this.stored.clear();
  }

  has(id: EntityId): boolean {
    return this.stored.has(id);
  }

  /** Writing the row has failed: it is only in memory yet. */
  hasFailed(id: EntityId): boolean {
    return this.stored.get(id) === null;
  }

  /** What the table holds beside these rows. */
  others(rows: readonly Row[]): readonly Row[] {
    return this.idsBeside(rows).flatMap((id) => this.stored.get(id) ?? []);
  }

  /**
   * Brings the table in line with the rows. One that has failed is tried again by itself: a photo without room on the
   * device would keep out all that is entered after it.
   */
  async save(rows: readonly Row[]): Promise<void> {
    const gone = this.idsBeside(rows);
    const changed = rows.filter((row) => this.stored.get(this.mirroring.idOf(row)) !== row);
    const failed = changed.filter((row) => this.hasFailed(this.mirroring.idOf(row)));
    const others = changed.filter((row) => !failed.includes(row));
    await Promise.all([
      this.write(others, (change) => this.jointWrites.write(change)),
      this.delete(gone),
      ...failed.map((row) => this.write([row], (change) => this.jointWrites.writeAlone(change))),
    ]);
  }

  private idsBeside(rows: readonly Row[]): readonly EntityId[] {
    const held = new Set(rows.map(this.mirroring.idOf));
    return [...this.stored.keys()].filter((id) => !held.has(id));
  }

  private async write(rows: readonly Row[], store: (change: ContextWrites) => Promise<void>): Promise<void> {
    if (!rows.length) return;
    this.note(rows);
    const updated = rows.map(this.mirroring.toRow);
    const writes = [{ entityName: this.mirroring.table, updated }];
    await this.attempt(
      store({ writes, context }),
      updated.map(({ id }) => id),
    );
  }

  private async delete(ids: readonly EntityId[]): Promise<void> {
    if (!ids.length) return;
    for (const id of ids) this.stored.delete(id);
    const deletes = [{ entityName: this.mirroring.table, deleted: ids }];
    await this.attempt(this.jointWrites.write({ deletes, context }), ids);
  }

  private async attempt(change: Promise<void>, ids: readonly EntityId[]): Promise<void> {
    try {
      await change;
    } catch (error) {
      for (const id of ids) this.stored.set(id, null);
      this.mirroring.reportFailure(error);
    }
  }
}
