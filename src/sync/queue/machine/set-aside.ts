import { sortBy } from '../../../core/utility/records/lists';
import { isSynchronisation, type QueueEntry, type RequestQueueItem } from '../request-queue-item';
import { callsOf, isFile, isNoHiccup } from './request-rules';

/** Milliseconds. An older server may get the missing service overnight, or the office mends the odd record. */
const longestWait = 24 * 60 * 60_000;

/** Milliseconds: a little less than from one synchronisation to the next. */
const pauseBetweenTries = 50_000;

/** Milliseconds. A weekend without a try is no patience with the server. */
const longestPause = 60 * 60_000;

/**
 * For some minutes the server has answered the request with an error, though it took everything else: it lacks the
 * service, or stumbles over this one record. Or it has refused what tells of a record that the office has deleted. Such a
 * request holds up only what builds on it.
 */
export function isSetAside({ failing, isOrphan = false, numOfRefusals = 0 }: RequestQueueItem): boolean {
  return isLasting(failing) || (isOrphan && numOfRefusals > 0);
}

/** Whoever shares the time of others may have met a single stray error. */
export function isLasting(failing: RequestQueueItem['failing']): boolean {
  return failing !== undefined && (failing.times ?? 0) > 1 && isNoHiccup(failing.since, failing.latest);
}

/** Only the time counts in which it was tried; of a longer pause an hour, as many changes may take turns. */
export function failedAgain(failing: RequestQueueItem['failing'], now: number): RequestQueueItem['failing'] {
  const { since, latest, times = 0 } = failing ?? { since: now, latest: now };
  const pause = now - latest;
  const counted = isLasting(failing) ? longestPause : 0;
  const skipped = Math.abs(pause) > longestPause ? pause - counted : 0;
  return { since: since + skipped, latest: now, times: times + 1 };
}

/**
 * Each request once a minute. Changes take turns: with a synchronisation for each, the phone would send all day. Once one
 * gets through, the next follows at once.
 */
export function nextToRetry(entries: readonly QueueEntry[], now: number): QueueEntry | undefined {
  const waiting = entries.filter(({ item }) => isSetAside(item));
  const isDue = ({ item: { failing } }: QueueEntry) =>
    !failing || Math.abs(now - failing.latest) >= pauseBetweenTries;
  const changes = waiting.filter(({ item }) => isSynchronisation(item));
  const [first] = changes.every(isDue) ? sortBy(changes, ['item', 'failing', 'latest']) : [];
  return waiting.find((entry) => (isSynchronisation(entry.item) ? entry === first : isDue(entry)));
}

export function hasWaitedForLong({ failing }: RequestQueueItem): boolean {
  return failing !== undefined && Math.abs(failing.latest - failing.since) >= longestWait;
}

/** Whether the request must not get to the server before the earlier one. Nothing waits for a mere value. */
export function buildsOn(item: RequestQueueItem, earlier: RequestQueueItem): boolean {
  if (isSynchronisation(earlier) || (isFile(earlier) && !isFile(item))) return false;
  const subjects = subjectsOf(earlier);
  return subjectsOf(item).some((subject) => subjects.includes(subject));
}

/** The records that the request changes, and the calls that it names. */
function subjectsOf(item: RequestQueueItem): string[] {
  const records = Object.entries(item.localChanges).flatMap(([name, changes]) =>
    Object.keys(changes).map((id) => `${name} ${id}`),
  );
  return [...records, ...callsOf(item).map((nr) => `Task ${nr}`)];
}
