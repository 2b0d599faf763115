import { isSynchronisation, type RequestQueueItem } from '../request-queue-item';
import { callsOf, isFile, isNoHiccup } from './request-rules';

/** Milliseconds. An older server may get the missing service overnight, or the office mends the odd record. */
const longestWait = 24 * 60 * 60_000;

/** Milliseconds: a little less than from one synchronisation to the next. */
const pauseBetweenTries = 50_000;

/** Milliseconds. A weekend without a try is no patience with the server. */
const longestPause = 60 * 60_000;

/**
 * For some minutes the server has answered the request with an error, though it took everything else: it lacks the
 * service, or stumbles over this one record. Such a request holds up only what builds on it.
 */
export function isSetAside({ failing }: RequestQueueItem): boolean {
  return isLasting(failing);
}

export function isLasting(failing: RequestQueueItem['failing']): boolean {
  return failing !== undefined && isNoHiccup(failing.since, failing.latest);
}

/** Only the time counts in which it was tried. */
export function failedAgain(failing: RequestQueueItem['failing'], now: number): RequestQueueItem['failing'] {
  const { since, latest } = failing ?? { since: now, latest: now };
  const pause = now - latest;
  return { since: Math.abs(pause) > longestPause ? since + pause : since, latest: now };
}

export function isDueAgain(item: RequestQueueItem, now: number): boolean {
  return isSetAside(item) && Math.abs(now - item.failing!.latest) >= pauseBetweenTries;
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
