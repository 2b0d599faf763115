import { isSynchronisation, type RequestQueueItem } from '../request-queue-item';
import { failedAgain, isSetAside } from './set-aside';

/** What a failure says of the request itself: the server refuses it, or fails to take it, or nothing. */
export type Verdict = 'refused' | 'failing' | null;

export function countFailure(item: RequestQueueItem, verdict: Verdict, now: number): RequestQueueItem {
  const { numOfTries, numOfRefusals = 0, refusedSince = now, failing, isOrphan } = item;
  // Changes that are refused give way like all others, and only then are given up.
  const givesWay = isSynchronisation(item) || isOrphan || isSetAside(item);
  const isFailing = verdict === 'failing' || (verdict && givesWay);
  return {
    ...item,
    numOfTries: numOfTries + 1,
    ...(item.hasLeft && { hasLeft: false }),
    ...(verdict === 'refused' && { numOfRefusals: numOfRefusals + 1, refusedSince }),
    ...(isFailing && { failing: failedAgain(failing, now) }),
  };
}
