import type { QueueEntry } from './request-queue-item';

/**
 * The ids of the records that waiting requests of a web service already carry. A task that runs again before the
 * first answer leaves these out, or the server would book them twice.
 */
export function recordsUnderWay(
  requests: readonly QueueEntry[],
  webService: string,
  entityName: string,
): ReadonlySet<string> {
  const ofService = requests.filter(({ item }) => item.ws === webService);
  return new Set(ofService.flatMap(({ item }) => Object.keys(item.localChanges[entityName] ?? {})));
}
