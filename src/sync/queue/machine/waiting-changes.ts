import type { SyncContext } from '../../../core/entities/sync-context';
import { isEmptyObject, omitKeys, pickKeys } from '../../../core/utility/records/records';
import { isSynchronisation, type RequestQueueItem } from '../request-queue-item';
import type { IndexedQueue } from './indexed-queue';
import type { PendingChanges, PendingEntity } from './pending-changes';
import type { QueueState } from './queue-state';
import { lengthOfHiccup } from './request-rules';
import { isLasting } from './set-aside';

/*
 * Changes that a synchronisation could not bring to the server wait in the queue like a request. Such a request names the
 * records; their fields stay in the books, where the technician may go on with them.
 */

/** What the next synchronisation of the context carries of an entity type. */
export function withoutWaiting<Entity extends PendingEntity>(
  entity: Entity,
  context: SyncContext,
  queue: readonly RequestQueueItem[],
): Entity {
  const waiting = queue
    .filter((item) => isSynchronisation(item) && item.syncContextName === context)
    .flatMap((item) => idsIn(item, entity.name));
  return waiting.length ? { ...entity, changesToWrite: omitKeys(entity.changesToWrite, waiting) } : entity;
}

/** What the waiting one carries. */
export function onlyOf<Entity extends PendingEntity>(item: RequestQueueItem, entity: Entity): Entity {
  return { ...entity, changesToWrite: pickKeys(entity.changesToWrite, idsIn(item, entity.name)) };
}

export function notWaiting(pending: PendingChanges, queue: readonly RequestQueueItem[]): PendingChanges {
  const contexts = Object.entries(pending) as [SyncContext, readonly PendingEntity[]][];
  const left = contexts.map(([context, entities]) => [
    context,
    entities
      .map((entity) => withoutWaiting(entity, context, queue))
      .filter(({ changesToWrite }) => !isEmptyObject(changesToWrite)),
  ]);
  return Object.fromEntries(left.filter(([, entities]) => entities.length));
}

/** Changes keep their place until synchronisations get through again, but the rest waits for them for minutes only. */
export function withoutStalled({ queue, outage }: Pick<QueueState, 'queue' | 'outage'>): IndexedQueue {
  return isLasting(outage) ? queue.remove(queue.toArray().filter(isSynchronisation)) : queue;
}

/**
 * Changes that wait beside others share their time: a server that never takes one kind of value gets a new one with each call.
 * Each has to fail twice by itself all the same, and how long it is tried until it is given up remains its own.
 */
export function shareTime(queue: IndexedQueue, now: number): IndexedQueue {
  const waiting = queue.toArray().filter(isSynchronisation);
  const shared = Math.min(lengthOfHiccup, Math.max(...waiting.map(timeOf)));
  const others = waiting.filter((item) => timeOf(item) < shared);
  const failing = { since: now - shared, latest: now, times: 0 };
  return others.reduce(
    (changed, item) => changed.replace(item, [{ ...item, numOfTries: 0, failing }]),
    queue,
  );
}

/**
 * One for each record: what has failed together so far may fail for one of them. They share its time, or many odd ones would
 * hold up the rest for minutes each; but each is tried at once, and twice.
 */
export function recordByRecord(item: RequestQueueItem): readonly RequestQueueItem[] {
  const records = Object.entries(item.localChanges).flatMap(([name, changes]) =>
    Object.entries(changes).map(([id, fields]) => ({ name, id, fields })),
  );
  if (!isSynchronisation(item) || records.length < 2) return [item];
  const failing = item.failing && { ...item.failing, times: 0 };
  return records.map(({ name, id, fields }) => ({
    ...item,
    guid: `${item.guid} ${name} ${id}`,
    localChanges: { [name]: { [id]: fields } },
    numOfTries: 0,
    failing,
  }));
}

/** Milliseconds for which they have failed. */
function timeOf({ failing }: RequestQueueItem): number {
  return failing ? failing.latest - failing.since : 0;
}

function idsIn({ localChanges }: RequestQueueItem, entityName: string): readonly string[] {
  return Object.keys(localChanges[entityName] ?? {});
}
