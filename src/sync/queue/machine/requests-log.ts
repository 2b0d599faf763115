import { describeData } from '../../../storage/log/describe-data';
import type { QueueEntry } from '../request-queue-item';

/** Lists entries for the log: what they are and what they change, never their bodies. */
export function requestsLog(entries: readonly QueueEntry[]): string {
  return [...entries]
    .sort((a, b) => a.index - b.index)
    .map(
      ({ index, item }) =>
        `Name: ${item.ws} Index: ${index} Id: ${item.guid} LocalChanges: [${describeData(item.localChanges)}]`,
    )
    .join(',');
}
