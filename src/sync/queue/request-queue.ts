import { inject, Injectable, signal } from '@angular/core';
import { interval, Subject, type Subscription } from 'rxjs';
import type { LocalChanges } from '../../core/entities/entity-changes';
import { delay } from '../../core/utility/functions/functions';
import { isEmptyObject } from '../../core/utility/records/records';
import type { RequestStatus } from '../../state/app/app-state.model';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';
import type { DeletedEntities } from '../../storage/storage-records';
import { AuthService } from '../authentication/auth.service';
import { SyncContextService } from '../data/sync-context.service';
import { failedCall, type QVResponse } from '../transport/qv-response';
import { AwaitedSyncs } from './awaited-syncs';
import { describeGivenUp } from './describe-given-up';
import type { NumberedRecord } from './machine/indexed-queue';
import { transition } from './machine/queue-machine';
import {
  type Answer,
  initialQueueState,
  type QueueEffect,
  type QueueEvent,
  type Sending,
} from './machine/queue-state';
import { isSetAside } from './machine/set-aside';
import { notWaiting, onlyOf, withoutStalled, withoutWaiting } from './machine/waiting-changes';
import { QueueStatusService } from './queue-status.service';
import {
  isSynchronisation,
  type QueueEntry,
  type RequestQueueItem,
  type RequestResponse,
} from './request-queue-item';
import { RequestSender } from './request-sender';
import { RequestTable } from './request-table';
import { SyncRequestService } from './sync-request.service';

const syncInterval = 60000;
const pauseBeforeLoadingAgain = 5000;

/**
 * The one road by which the technician's work reaches the server: in order, one request at a time, over
 * any loss of network and any restart. What happens when is decided in `transition`; this service does it.
 */
@Injectable({ providedIn: 'root' })
export class RequestQueue {
  private readonly table = inject(RequestTable);
  private readonly sender = inject(RequestSender);
  private readonly syncRequests = inject(SyncRequestService);
  private readonly syncContext = inject(SyncContextService);
  private readonly database = inject(DatabaseService);
  private readonly auth = inject(AuthService);
  private readonly queueStatus = inject(QueueStatusService);
  private readonly logFile = inject(FileLogService);

  private state = initialQueueState;
  private readonly waiting = signal<readonly QueueEntry[]>([]);
  private periodicSync?: Subscription;
  private readonly answers = new Subject<RequestResponse>();
  private readonly refusals = new Subject<RequestResponse>();
  private readonly mergedSyncs = new Subject<void>();
  private readonly awaitedSyncs = new AwaitedSyncs();

  /** For screens, which hear of each change. */
  readonly waitingRequests = this.waiting.asReadonly();

  /** The answers to queued requests. A failure comes twice: when it arrives and when the run stops on it. */
  readonly requestResponseStream = this.answers.asObservable();

  /** Requests that the server refused for good and that are dropped. */
  readonly givenUpRequests = this.refusals.asObservable();

  /** Emits when what a synchronisation has brought is in the entity store. */
  readonly synchronised = this.mergedSyncs.asObservable();

  /** Done when the requests of the last run of the application are in. */
  readonly ready: Promise<void> = this.load();

  constructor() {
    void this.ready.then(() => this.followContext());
  }

  get requests(): readonly QueueEntry[] {
    return this.state.queue.entries;
  }

  /** What the server fails to take, though it takes everything else. */
  get setAside(): readonly RequestQueueItem[] {
    return this.toArray().filter(isSetAside);
  }

  /** How many requests wait for nothing else than those set aside, which count too, or for the end of an outage. */
  get numOfHeldUp(): number {
    return this.requests.length - withoutStalled(this.state).getFree().length;
  }

  /**
   * How much the server doesn't have yet. Asks the database itself for changes that wait for the next synchronisation:
   * what the screens show may be older.
   */
  async countPending(): Promise<number> {
    await this.ready;
    const changes = notWaiting(await this.database.getCacheLocalChanges(), this.toArray());
    return this.requests.length + Number(!isEmptyObject(changes));
  }

  toArray(): RequestQueueItem[] {
    return this.state.queue.toArray();
  }

  /** Lets the requests go out. To be called by whoever handles their answers, once that is possible. */
  open(): void {
    this.dispatch({ type: 'opened' });
  }

  /** Done when the items are stored on the device; false when it had no room for them all. */
  async add(items: readonly RequestQueueItem[]): Promise<boolean> {
    this.dispatch({ type: 'added', items });
    await this.ready;
    await this.table.save(this.requests);
    const isStored = !items.some(({ guid }) => this.table.hasFailed(guid));
    this.proceedQueueIfNecessary();
    return isStored;
  }

  /** Synchronisations before the requests that still tell of the record leave their changes alone as before. */
  renumber(record: NumberedRecord): void {
    this.dispatch({ type: 'numbered', record });
  }

  proceedQueueIfNecessary(): void {
    this.dispatch({ type: 'nudged' });
  }

  async startSync(): Promise<void> {
    await this.ready;
    this.dispatch({ type: 'syncWanted' });
  }

  forceSync(): Promise<void> {
    this.logFile.writeLogMessage('sync forced');
    return this.startSync();
  }

  /**
   * Synchronises the active context without waiting for the queued requests, and gives the answer once it is in
   * the local database; null when there is nothing to synchronise.
   */
  async synchronise(): Promise<QVResponse | null> {
    await this.ready;
    const answer = this.awaitedSyncs.next();
    this.dispatch({ type: 'syncWanted' });
    return answer;
  }

  startPeriodicSync(): void {
    this.periodicSync ??= interval(syncInterval).subscribe(() => void this.startSync());
  }

  stopPeriodicSync(): void {
    this.periodicSync?.unsubscribe();
    this.periodicSync = undefined;
  }

  /** Drops requests that the technician has agreed to lose. What waited for them can go then. */
  giveUp(items: readonly RequestQueueItem[]): void {
    this.dispatch({ type: 'lossAccepted', items });
  }

  /** Forgets everything, also what is under way; done when nothing more is written to the table. */
  clearQueueMemory(): Promise<void> {
    this.awaitedSyncs.begin();
    this.dispatch({ type: 'cleared' });
    return this.table.save(this.requests);
  }

  private async load(): Promise<void> {
    this.dispatch({ type: 'loaded', stored: await this.loadStored() });
  }

  /** An unreadable table is tried again: to start without it could leave a day's work behind. */
  private async loadStored(): Promise<readonly QueueEntry[]> {
    try {
      return await this.table.load();
    } catch (error) {
      this.logFile.writeLogError(error, 'loading pending requests failed');
      await delay(pauseBeforeLoadingAgain);
      return this.loadStored();
    }
  }

  /** Each set of data is synchronised when its screens open; the first one at once. */
  private followContext(): void {
    this.syncContext.activeSyncContext$.subscribe(() => void this.syncWhenAuthorized());
  }

  private async syncWhenAuthorized(): Promise<void> {
    if (await this.auth.isAuthorized()) await this.startSync();
  }

  private dispatch(event: QueueEvent): void {
    const { state, effects } = transition(this.state, event, {
      now: Date.now(),
      activeContext: this.syncContext.getActiveSyncContext(),
      isOnline: navigator.onLine,
    });
    this.state = state;
    this.waiting.set(this.requests);
    for (const effect of effects) this.perform(effect);
  }

  private perform(effect: QueueEffect): void {
    switch (effect.type) {
      case 'survey':
        return void this.survey(effect.step);
      case 'buildSync':
        if (effect.context === this.syncContext.getActiveSyncContext()) this.awaitedSyncs.begin();
        return void this.buildSync(effect);
      case 'send':
        return void this.send(effect.sending);
      case 'merge':
        return void this.merge(effect.answer);
      case 'save':
        return void this.table.save(this.requests);
      case 'publish':
        return this.answers.next(effect.answer);
      case 'synchronised':
        return this.awaitedSyncs.end(effect.response);
      case 'giveUp':
        return this.tellGivenUp(effect.answer);
      case 'renewRecords':
        return void this.renewRecords(effect.item);
      case 'status':
        return this.showStatus(effect.status, effect.item);
      case 'log':
        return this.logFile.writeLogMessage(effect.text);
      case 'logStuck':
        return this.logFile.writeLogError(stuckError(effect.seconds));
    }
  }

  /**
   * What is done leaves the device before the next request does, or a restart would send both again. Still the
   * queue goes on when the local database fails: what it holds may reach the server all the same.
   */
  private async survey(step: number): Promise<void> {
    await this.table.save(this.requests);
    const pending = await this.attempt(this.database.getCacheLocalChanges(), {});
    this.dispatch({ type: 'surveyed', step, pending });
  }

  private async buildSync({ step, context }: BuildSync): Promise<void> {
    const request = this.syncRequests.getSyncRequest(context, (entity) =>
      withoutWaiting(entity, context, this.toArray()),
    );
    const item = await this.attempt(request, null);
    this.dispatch({ type: 'syncBuilt', step, item });
  }

  /** That a request is gone which may go only once is on the device before it goes. */
  private async send(sending: Sending): Promise<void> {
    if (sending.item.hasLeft) await this.table.save(this.requests);
    const item = await this.fillIn(sending.item);
    const response = item ? await this.post({ ...sending, item }) : failedCall('nothing to synchronise', 0);
    const { localChanges } = item ?? sending.item;
    const sent = { ...sending, item: { ...sending.item, localChanges } };
    this.dispatch({ type: 'answered', answer: { sending: sent, response } });
  }

  /** Changes that wait leave as they are by then, in a synchronisation of their own. */
  private async fillIn(item: RequestQueueItem): Promise<RequestQueueItem | null> {
    if (!isSynchronisation(item) || item.body) return item;
    const request = this.syncRequests.getSyncRequest(item.syncContextName, (entity) => onlyOf(item, entity));
    return this.attempt(request, null);
  }

  private post({ step, index, item }: Sending): Promise<QVResponse> {
    const onProgress = () => this.dispatch({ type: 'progressed', step });
    return this.sender.executeRequest(item, index, undefined, onProgress);
  }

  private async merge(answer: Answer): Promise<void> {
    const { sending, response } = answer;
    const { localChanges, syncContextName } = sending.item;
    // The books lay over by themselves what waits of them.
    const requests = () => this.toArray().filter((item) => !isSynchronisation(item));
    // An answer that is a refusal acknowledges nothing.
    const acknowledged = response.success ? (localChanges as LocalChanges) : {};
    let hasFailed = false;
    let deleted: readonly DeletedEntities[] = [];
    try {
      const content = response.text ?? response.response;
      deleted = await this.database.handleSyncResponse(content, requests, syncContextName, acknowledged);
      if (response.success) this.mergedSyncs.next();
    } catch (error) {
      hasFailed = true;
      this.logFile.writeLogError(error, 'ProceedQueue: handleSyncResponse failed');
    }
    this.dispatch({ type: 'merged', answer, hasFailed, deleted });
  }

  private async renewRecords(item: RequestQueueItem): Promise<void> {
    const { localChanges, syncContextName } = item;
    const renewed = isSynchronisation(item)
      ? this.database.dropChanges(localChanges as LocalChanges, syncContextName)
      : this.database.renewRecords(localChanges, syncContextName);
    await this.attempt(renewed, undefined);
  }

  private tellGivenUp(answer: RequestResponse): void {
    this.logFile.writeLogError(describeGivenUp(answer));
    this.refusals.next(answer);
  }

  private showStatus(latestRequestStatus: RequestStatus, item?: RequestQueueItem): void {
    this.queueStatus.status = {
      requests: this.toArray().map(({ ws }) => ws),
      numOfHeldUp: this.numOfHeldUp,
      localChanges: this.state.hasLocalChanges,
      currentRequest: item?.ws ?? '',
      latestRequestStatus,
    };
  }

  private async attempt<T>(task: Promise<T>, otherwise: T): Promise<T> {
    try {
      return await task;
    } catch (error) {
      this.logFile.writeLogError(error, 'proceedQueue failed');
      return otherwise;
    }
  }
}

type BuildSync = Extract<QueueEffect, { type: 'buildSync' }>;

function stuckError(seconds: number): Error {
  const error = new Error(`[RequestQueue] proceedQueue was running ${seconds} sec`);
  error.name = 'QueueStuckError';
  return error;
}
