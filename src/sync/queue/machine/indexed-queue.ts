import type { EntityId } from '../../../core/entities/entity-slice';
import type { DeletedEntities } from '../../../storage/storage-records';
import type { QueueEntry, RequestQueueItem } from '../request-queue-item';
import { isFile } from './request-rules';
import { buildsOn, isSetAside, nextToRetry } from './set-aside';

/** A record that the server has given its own number. */
export interface NumberedRecord {
  readonly entityName: string;
  readonly from: EntityId;
  readonly to: EntityId;
}

/**
 * The waiting requests in their order, each numbered above all before it. Removing some leaves gaps.
 * Every change gives a new queue, so that a list once handed out stays as it was.
 */
export class IndexedQueue {
  static readonly empty = new IndexedQueue([], 0);

  private constructor(
    readonly entries: readonly QueueEntry[],
    /** The highest index handed out, also of entries that are gone. */
    private readonly lastIndex: number,
  ) {}

  get length(): number {
    return this.entries.length;
  }

  enqueue(items: readonly RequestQueueItem[]): IndexedQueue {
    const added = items.map((item, at) => ({ index: this.lastIndex + at + 1, item }));
    return new IndexedQueue([...this.entries, ...added], this.lastIndex + added.length);
  }

  /** Puts stored entries, in the order of their old indexes, before the present ones and numbers all anew. */
  prepend(stored: readonly QueueEntry[]): IndexedQueue {
    const inOrder = [...stored].sort((a, b) => a.index - b.index);
    return IndexedQueue.empty.enqueue([...inOrder, ...this.entries].map(({ item }) => item));
  }

  remove(gone: readonly RequestQueueItem[]): IndexedQueue {
    const guids = gone.map(({ guid }) => guid);
    return this.with(this.entries.filter(({ item }) => !guids.includes(item.guid)));
  }

  /** Puts the item in the place of the one with the same guid, or several in its place. */
  replace({ guid }: RequestQueueItem, items: readonly RequestQueueItem[]): IndexedQueue {
    return this.with(
      this.entries.flatMap((entry) =>
        entry.item.guid === guid ? items.map((item) => ({ ...entry, item })) : entry,
      ),
    );
  }

  /** Before all others, and without a number among them. */
  putFirst(item: RequestQueueItem): IndexedQueue {
    return this.with([{ index: 0, item }, ...this.entries]);
  }

  /** What waits tells of the record under its new number. */
  renumber(record: NumberedRecord): IndexedQueue {
    return this.with(this.entries.map((entry) => ({ ...entry, item: renumbered(entry.item, record) })));
  }

  noteOrphans(deleted: readonly DeletedEntities[]): IndexedQueue {
    const isOrphan = ({ localChanges }: RequestQueueItem) =>
      deleted.some(({ name, deletedKeys }) => deletedKeys.some((id) => id in (localChanges[name] ?? {})));
    const orphans = this.toArray().filter((item) => !item.isOrphan && isOrphan(item));
    return orphans.reduce(
      (queue, item) => queue.replace(item, [{ ...item, isOrphan: true }]),
      this as IndexedQueue,
    );
  }

  /** What can go now, in its order. What was set aside holds up what builds on it. */
  getFree(): readonly QueueEntry[] {
    const heldUp: RequestQueueItem[] = [];
    return this.entries.filter(({ item }) => {
      const isHeldUp = isSetAside(item) || heldUp.some((earlier) => buildsOn(item, earlier));
      if (isHeldUp) heldUp.push(item);
      return !isHeldUp;
    });
  }

  /**
   * A film may be larger than the server takes, which then cuts the line without a word. Once a file has failed again
   * right behind a synchronisation, everything else goes first: the network is not at fault. Files keep their order: a
   * later one may replace an earlier one. What was set aside goes last, and once a minute.
   * @param retriesAt null while nothing that was set aside shall be tried again
   */
  getNext(retriesAt: number | null): QueueEntry | null {
    const free = this.getFree();
    const [first = null] = free;
    const isHeldUp = first && isFile(first.item) && first.item.numOfTries > 1;
    const next = isHeldUp ? free.find(({ item }) => !isFile(item)) : first;
    return next ?? (retriesAt === null ? null : nextToRetry(this.entries, retriesAt)) ?? first;
  }

  has({ guid }: RequestQueueItem): boolean {
    return this.entries.some(({ item }) => item.guid === guid);
  }

  toArray(): RequestQueueItem[] {
    return this.entries.map(({ item }) => item);
  }

  private with(entries: readonly QueueEntry[]): IndexedQueue {
    return new IndexedQueue(entries, this.lastIndex);
  }
}

function renumbered(item: RequestQueueItem, { entityName, from, to }: NumberedRecord): RequestQueueItem {
  const { [from]: changes, ...others } = item.localChanges[entityName] ?? {};
  if (changes === undefined) return item;
  return {
    ...item,
    // By this element messages name the record that they change.
    body: item.body.replace(`<Nr>${from}</Nr>`, `<Nr>${to}</Nr>`),
    localChanges: { ...item.localChanges, [entityName]: { ...others, [to]: changes } },
  };
}
