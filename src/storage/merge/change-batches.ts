import type { EntityChange, EntityChangeSet } from '../../core/entities/entity-changes';

/**
 * Cuts changes into sets of at most so many records: the application takes over one set at a time without
 * stumbling, and all of a usual answer at once.
 */
export class ChangeBatches {
  private batch: Record<string, EntityChange> = {};
  private room: number;

  constructor(private readonly limit: number) {
    this.room = limit;
  }

  /** Adds to the current set and gives those that have become full. */
  add(name: string, change: EntityChange): EntityChangeSet[] {
    const full: EntityChangeSet[] = [];
    let { items = [], deletedKeys = [] } = change;
    do {
      if (this.room <= 0) full.push(this.take());
      const portion = items.slice(0, this.room);
      this.put(name, { ...change, items: portion, deletedKeys });
      this.room -= portion.length;
      items = items.slice(portion.length);
      deletedKeys = [];
    } while (items.length);
    return full;
  }

  /** The set that is not full yet, and may be empty. */
  take(): EntityChangeSet {
    const batch = this.batch;
    this.batch = {};
    this.room = this.limit;
    return batch;
  }

  private put(name: string, change: EntityChange): void {
    const items = [...(this.batch[name]?.items ?? []), ...(change.items ?? [])];
    const deletedKeys = [...(this.batch[name]?.deletedKeys ?? []), ...(change.deletedKeys ?? [])];
    this.batch[name] = { ...change, items, deletedKeys };
  }
}
