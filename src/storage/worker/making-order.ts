import type { EntityId } from '../../core/entities/entity-slice';
import { isTemporaryId } from '../../core/entities/next-free-negative-id';
import type { StoredRow } from '../database/local-database';

/**
 * Lets the records that were made on this device come back in the order in which they were made. Their numbers don't
 * tell it: the database counts -2 before -1, and a number that has become free is given again.
 */
export class MakingOrder {
  private readonly tables = new Map<string, Map<EntityId, number>>();
  private last = 0;

  /** What the row of a record takes along: its place, which stays the same however often it is written. */
  placeOf(table: string, id: EntityId): Pick<StoredRow, 'made'> {
    if (!isTemporaryId(id)) return {};
    const places = this.placesIn(table);
    // By the clock, so that the places of this run lie behind those of the last one, which may not be read yet.
    const made = places.get(id) ?? (this.last = Math.max(this.last + 1, Date.now()));
    places.set(id, made);
    return { made };
  }

  /** The rows of a table as they are read. */
  restore(table: string, rows: readonly StoredRow[]): StoredRow[] {
    for (const { id, made } of rows) {
      if (made === undefined) continue;
      this.placesIn(table).set(id, made);
      this.last = Math.max(this.last, made);
    }
    return rows.toSorted((one, other) => (one.made ?? 0) - (other.made ?? 0));
  }

  forget(table: string, ids?: readonly EntityId[]): void {
    if (ids) for (const id of ids) this.tables.get(table)?.delete(id);
    else this.tables.delete(table);
  }

  private placesIn(table: string): Map<EntityId, number> {
    const places = this.tables.get(table) ?? new Map<EntityId, number>();
    this.tables.set(table, places);
    return places;
  }
}
