import type { SyncContext } from '../../../core/entities/sync-context';
import type { RequestStatus } from '../../../state/app/app-state.model';
import type { DeletedEntities } from '../../../storage/storage-records';
import type { QVResponse } from '../../transport/qv-response';
import type { QueueEntry, RequestQueueItem, RequestResponse } from '../request-queue-item';
import { IndexedQueue, type NumberedRecord } from './indexed-queue';
import type { OfferedChanges, PendingChanges } from './pending-changes';

export interface QueueState {
  readonly queue: IndexedQueue;
  /** Nothing is sent before the requests that the last run of the application left are in. */
  readonly isLoaded: boolean;
  /** Requests go out once their answers are handled; until then there are only synchronisations. */
  readonly isOpen: boolean;
  /** The active context is synchronised before the next request goes out. */
  readonly syncNext: boolean;
  /** Since when, and until when, the server has answered each synchronisation with an error. */
  readonly outage: RequestQueueItem['failing'];
  /** The latest answer of the run came from the server itself: what leaves now gets there. */
  readonly hasServerAnswered: boolean;
  /** What the latest step found. */
  readonly hasLocalChanges: boolean;
  readonly run: Run | null;
  /** Steps are numbered through. What a step started carries its number, so that a late answer shows. */
  readonly lastStep: number;
}

/** A run takes step after step: each looks for changes, sends one request and waits for its answer. */
export interface Run {
  readonly step: number;
  /** The requests that were there when the step began. */
  readonly waiting: IndexedQueue;
  /** When the step began, or last got on. */
  readonly since: number;
  /** Milliseconds that it may take from then on. */
  readonly patience: number;
  readonly hasJustSynchronised: boolean;
  readonly offered: OfferedChanges;
  /** Since the step began there was a reason to start a run, such as the network being back. */
  readonly isNudged?: boolean;
}

/** A request that a step has sent. The index is that of the front entry, 0 when the queue is empty. */
export interface Sending {
  readonly step: number;
  readonly index: number;
  readonly item: RequestQueueItem;
}

export interface Answer {
  readonly sending: Sending;
  readonly response: QVResponse;
}

export interface Surroundings {
  readonly now: number;
  readonly activeContext: SyncContext;
  /** False only while the phone knows that it has no network. */
  readonly isOnline: boolean;
}

export type QueueEvent =
  | { readonly type: 'loaded'; readonly stored: readonly QueueEntry[] }
  | { readonly type: 'added'; readonly items: readonly RequestQueueItem[] }
  | { readonly type: 'numbered'; readonly record: NumberedRecord }
  | { readonly type: 'opened' }
  /** There may be something to send. */
  | { readonly type: 'nudged' }
  | { readonly type: 'syncWanted' }
  | { readonly type: 'cleared' }
  /** The technician agrees to lose these requests. */
  | { readonly type: 'lossAccepted'; readonly items: readonly RequestQueueItem[] }
  | { readonly type: 'surveyed'; readonly step: number; readonly pending: PendingChanges }
  /** Null when there is nothing to synchronise. */
  | { readonly type: 'syncBuilt'; readonly step: number; readonly item: RequestQueueItem | null }
  /** Some more of the request or its answer has passed the line. */
  | { readonly type: 'progressed'; readonly step: number }
  | { readonly type: 'answered'; readonly answer: Answer }
  /** The answer to a synchronisation is in the local database, or could not be brought there. */
  | {
      readonly type: 'merged';
      readonly answer: Answer;
      readonly hasFailed: boolean;
      readonly deleted: readonly DeletedEntities[];
    };

export type QueueEffect =
  /** Find the changes that the server has not confirmed. */
  | { readonly type: 'survey'; readonly step: number }
  | { readonly type: 'buildSync'; readonly step: number; readonly context: SyncContext }
  | { readonly type: 'send'; readonly sending: Sending }
  | { readonly type: 'merge'; readonly answer: Answer }
  /** Bring the stored rows in line with the queue. */
  | { readonly type: 'save' }
  | { readonly type: 'publish'; readonly answer: RequestResponse }
  /** The wanted synchronisation is over; null when there was nothing to synchronise. */
  | { readonly type: 'synchronised'; readonly response: QVResponse | null }
  /** The request is gone without being done; the technician has to know. */
  | { readonly type: 'giveUp'; readonly answer: RequestResponse }
  /** What the request has changed is over: the next synchronisation fetches these records. */
  | { readonly type: 'renewRecords'; readonly item: RequestQueueItem }
  | { readonly type: 'status'; readonly status: RequestStatus; readonly item?: RequestQueueItem }
  | { readonly type: 'log'; readonly text: string }
  | { readonly type: 'logStuck'; readonly seconds: number };

export const initialQueueState: QueueState = {
  queue: IndexedQueue.empty,
  isLoaded: false,
  isOpen: false,
  syncNext: false,
  outage: undefined,
  hasServerAnswered: false,
  hasLocalChanges: false,
  run: null,
  lastStep: 0,
};
