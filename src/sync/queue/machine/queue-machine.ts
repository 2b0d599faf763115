import type { SyncContext } from '../../../core/entities/sync-context';
import { isEmptyObject } from '../../../core/utility/records/records';
import { failedCall, isAnswered, isFromServer, type QVResponse } from '../../transport/qv-response';
import { describeContent } from '../describe-given-up';
import { isSynchronisation, lengthOf, type QueueEntry, type RequestQueueItem } from '../request-queue-item';
import { stuckAfter } from '../time-out';
import { countFailure, type Verdict } from './count-failure';
import {
  changesIn,
  contextWithNewChanges,
  describePending,
  hasOffered,
  type PendingChanges,
} from './pending-changes';
import {
  type Answer,
  initialQueueState,
  type QueueEffect,
  type QueueEvent,
  type QueueState,
  type Run,
  type Surroundings,
} from './queue-state';
import {
  isCutOff,
  isDoneAlthoughFailed,
  isGivenUp,
  isRefusal,
  isSentOnce,
  signaturesRefusedWith,
  statesRefusedWith,
  supersededBy,
} from './request-rules';
import { requestsLog } from './requests-log';
import { failedAgain, hasWaitedForLong, isSetAside } from './set-aside';
import { notWaiting, recordByRecord, shareTime, withoutStalled } from './waiting-changes';

export interface Transition {
  readonly state: QueueState;
  readonly effects: readonly QueueEffect[];
}

/** All decisions of the request queue: what happened gives its next state and what is to be done. */
export function transition(state: QueueState, event: QueueEvent, around: Surroundings): Transition {
  const turn = new Turn(state, around);
  turn.take(event);
  return { state: turn.state, effects: turn.effects };
}

class Turn {
  readonly effects: QueueEffect[] = [];

  constructor(
    public state: QueueState,
    private readonly around: Surroundings,
  ) {}

  take(event: QueueEvent): void {
    switch (event.type) {
      case 'loaded':
        return this.load(event.stored);
      case 'added':
        return this.add(event.items);
      case 'numbered':
        this.change({ queue: this.state.queue.renumber(event.record) });
        return this.do({ type: 'save' });
      case 'opened':
        this.change({ isOpen: true });
        return this.startRun();
      case 'nudged':
        return this.nudge();
      case 'syncWanted':
        return this.wantSync();
      case 'cleared':
        return this.clear();
      case 'lossAccepted':
        return this.lose(event.items);
      case 'surveyed':
        return this.whileRunning(event.step, (run) => this.survey(event.pending, run));
      case 'syncBuilt':
        return this.whileRunning(event.step, (run) => this.synchronise(event.item, run));
      case 'progressed':
        return this.whileRunning(event.step, (run) => this.getOn(run));
      case 'answered':
        return this.answer(event.answer);
      case 'merged':
        this.change({ queue: this.state.queue.noteOrphans(event.deleted) });
        return this.whileRunning(event.answer.sending.step, (run) =>
          this.endSync(event.answer, event.hasFailed, run),
        );
    }
  }

  private load(stored: readonly QueueEntry[]): void {
    // Whoever was logged out meanwhile wants none of them sent.
    if (this.state.isLoaded) return;
    this.log(`loaded the following pending requests: [${requestsLog(stored)}]`);
    this.change({ isLoaded: true, queue: this.state.queue.prepend(stored) });
    this.do({ type: 'save' }, { type: 'status', status: 'idle' });
  }

  private add(items: readonly RequestQueueItem[]): void {
    if (!this.isRunning) this.discard(supersededBy(items, this.state.queue.toArray()));
    this.change({ queue: this.state.queue.enqueue(items) });
    if (this.state.isLoaded) this.do({ type: 'save' });
  }

  private clear(): void {
    const { queue, isOpen, lastStep } = this.state;
    const empty = queue.remove(queue.toArray());
    this.log('Clearing request queue');
    this.change({ ...initialQueueState, queue: empty, isLoaded: true, isOpen, lastStep });
    this.do({ type: 'save' }, { type: 'synchronised', response: null }, { type: 'status', status: 'idle' });
  }

  /** What the running step has sent may still be lost to the missing network that has just come back. */
  private nudge(): void {
    const { run } = this.state;
    if (run && this.isRunning) this.change({ run: { ...run, isNudged: true } });
    else this.startRun();
  }

  /** Whatever waits: what the server refuses must not keep its news away. */
  private wantSync(): void {
    this.change({ syncNext: true });
    this.startRun();
  }

  private startRun(): void {
    if (!this.state.isLoaded || this.isRunning) return;
    if (this.state.run) this.abandon(this.state.run);
    // Only a synchronisation tells whether it is over, and the changes that wait for that go first.
    if (this.state.outage) this.change({ syncNext: true });
    this.change({ hasServerAnswered: false });
    this.nextStep({ hasJustSynchronised: false, offered: {} });
  }

  /** A sleep of the phone can lose an answer. What the server knows by now is asked for first. */
  private abandon({ since }: Run): void {
    this.do({ type: 'logStuck', seconds: this.secondsSince(since) });
    this.change({ syncNext: true });
  }

  private nextStep(memory: Pick<Run, 'hasJustSynchronised' | 'offered'>): void {
    const step = this.state.lastStep + 1;
    const waiting = this.state.queue;
    const run = { ...memory, step, waiting, since: this.around.now, patience: stuckAfter() };
    this.change({ lastStep: step, run });
    this.do({ type: 'survey', step });
  }

  private survey(found: PendingChanges, run: Run): void {
    const pending = notWaiting(found, this.state.queue.toArray());
    this.change({ hasLocalChanges: Object.keys(pending).length > 0 });
    if (run.hasJustSynchronised && hasOffered(run.offered, pending)) {
      this.log(`RequestQueue Error | Unexpected remaining local changes: ${describePending(pending)}`);
    }
    const context = this.contextToSynchronise(pending, run);
    if (!context) return this.sendFront(run);
    const offered = { ...run.offered, [context]: changesIn(pending, context) };
    // Whoever waits for news of the active context gets none from another one.
    const syncNext = this.state.syncNext && context !== this.around.activeContext;
    this.change({ syncNext, run: { ...run, offered } });
    this.do({ type: 'buildSync', step: run.step, context });
  }

  /**
   * What was entered before a request goes out before it, also when another synchronisation was under way by then. For
   * mere news the requests don't wait twice.
   */
  private contextToSynchronise(pending: PendingChanges, run: Run): SyncContext | null {
    const { activeContext } = this.around;
    if (this.state.syncNext && !(run.hasJustSynchronised && this.isRequestReady)) return activeContext;
    const context = contextWithNewChanges(pending, run.offered, activeContext);
    if (context) this.log('ProceedQueue: Added MobileData sync request due to local changes.');
    return context;
  }

  private synchronise(item: RequestQueueItem | null, run: Run): void {
    const front = this.next;
    if (!item) {
      this.do({ type: 'synchronised', response: null });
      return this.sendFront(run);
    }
    if (front) this.log(`ProceedQueue:Next request in queue would be '${front.item.ws}'`);
    this.send({ index: front?.index ?? 0, item }, run);
  }

  private sendFront(run: Run): void {
    const front = this.state.isOpen && this.next;
    if (!front) this.finish(run);
    // What was entered before it came after the look for changes too.
    else if (!run.waiting.has(front.item)) this.nextStep(run);
    else if (isSentOnce(front.item)) this.sendOnce(front, run);
    else this.send(front, run);
  }

  /**
   * It leaves when the server has just answered: where nothing gets through, it would be lost. One that has left without an
   * answer may have arrived, and by then a synchronisation has brought what the server made of it.
   */
  private sendOnce({ index, item }: QueueEntry, run: Run): void {
    if (!this.state.hasServerAnswered) return this.askServer(item, run);
    const sending = { step: run.step, index, item };
    if (item.hasLeft) return this.settle({ sending, response: failedCall('unanswered', 0) }, run);
    const leaving = { ...item, hasLeft: true };
    this.change({ queue: this.state.queue.replace(item, [leaving]) });
    this.send({ index, item: leaving }, run);
  }

  /** Once in a run; without its answer the request waits for the next one. */
  private askServer(waiting: RequestQueueItem, run: Run): void {
    if (this.around.activeContext in run.offered) return this.rest(waiting);
    this.change({ syncNext: true });
    this.nextStep(run);
  }

  private rest(item: RequestQueueItem): void {
    this.change({ run: null });
    this.do({ type: 'status', status: 'fail', item });
  }

  private send({ index, item }: QueueEntry, run: Run): void {
    const { step } = run;
    this.change({ run: { ...run, patience: stuckAfter(lengthOf(item)) } });
    this.log(`ProceedQueue: Proceed with request '${item.ws}'`);
    this.do({ type: 'status', status: 'proceed', item }, { type: 'send', sending: { step, index, item } });
  }

  private finish({ hasJustSynchronised, offered }: Run): void {
    if (this.state.syncNext) return this.nextStep({ hasJustSynchronised: false, offered });
    const reason = hasJustSynchronised ? 'requestQueue is empty' : 'request is null';
    this.log(`ProceedQueue: ${reason}. finishedQueue is executed.`);
    this.change({ run: null });
    this.do({ type: 'status', status: 'idle' });
  }

  private answer(answer: Answer): void {
    const { run } = this.state;
    const { item, step } = answer.sending;
    if (run?.step !== step) return this.settleLate(answer);
    const hasServerAnswered = isFromServer(answer.response);
    this.change({ hasServerAnswered });
    if (isSentOnce(item) && !hasServerAnswered) this.lookForIt(item);
    else if (!isSynchronisation(item)) this.settle(answer, run);
    else if (answer.response.error !== undefined) this.endSync(answer, true, run);
    else this.merge(answer, run);
  }

  /** The server may have taken it: the next synchronisation brings what came of it. */
  private lookForIt(item: RequestQueueItem): void {
    this.rest(item);
    this.wantSync();
  }

  /** A first synchronisation brings thousands of records, which is no reason to take the step for stuck. */
  private merge(answer: Answer, run: Run): void {
    this.getOn(run);
    this.do({ type: 'merge', answer });
  }

  private getOn(run: Run): void {
    this.change({ run: { ...run, since: this.around.now } });
  }

  private endSync(answer: Answer, hasFailed: boolean, run: Run): void {
    const response = hasFailed ? { ...answer.response, success: false } : answer.response;
    const { sending } = answer;
    if (this.state.queue.has(sending.item)) return this.settle({ sending, response }, run);
    if (!response.success && isAnswered(response) && carriesChanges(answer)) {
      return this.letWait({ sending, response });
    }
    this.do({ type: 'synchronised', response });
    if (response.success) {
      this.change({ outage: undefined });
      return this.nextStep({ hasJustSynchronised: true, offered: run.offered });
    }
    if (isAnswered(response)) this.change({ outage: failedAgain(this.state.outage, this.around.now) });
    this.stop(answer);
    // The server may still take requests.
    if (isAnswered(response) && this.isRequestReady) {
      return this.nextStep({ hasJustSynchronised: true, offered: run.offered });
    }
    // Whoever has asked meanwhile waits for a synchronisation that began after the question.
    if (this.state.syncNext) this.startRun();
    else if (hasFailed) this.change({ syncNext: true });
  }

  /** Changes that the server has answered with an error wait like a request. News come without them. */
  private letWait(answer: Answer): void {
    const item = { ...answer.sending.item, body: '' };
    this.change({ queue: shareTime(this.state.queue.putFirst(item), this.around.now) });
    this.do({ type: 'save' });
    this.stop(answer);
    this.wantSync();
  }

  private settle(answer: Answer, run: Run): void {
    const { sending, response } = answer;
    const { item } = sending;
    const isDone = response.success || isDoneAlthoughFailed(item, response);
    // A late answer to an earlier try may have settled it meanwhile.
    const isKnown = this.state.queue.has(item);
    if (isKnown && !isDone) return this.fail(answer, run);
    if (isKnown) this.publish(answer);
    this.finishRequest(item);
    const hasJustSynchronised = response.success && isSynchronisation(item);
    this.nextStep({ hasJustSynchronised, offered: run.offered });
  }

  /**
   * An answer to a step that was abandoned. What the server has done is done. Any other answer says nothing, and
   * what a synchronisation brought is asked for again by the next one.
   */
  private settleLate(answer: Answer): void {
    const { item } = answer.sending;
    if (!answer.response.success || !this.state.queue.has(item)) return;
    this.publish(answer);
    this.finishRequest(item);
  }

  /** Once the queue has emptied, the server is asked what came of it all. */
  private finishRequest(item: RequestQueueItem): void {
    this.remove(item);
    if (!this.state.queue.getFree().length) this.change({ syncNext: true });
  }

  /** It has just answered, and the phone has not lost the network since then: a nudge may mean that it is back. */
  private isServerThere({ hasJustSynchronised, isNudged }: Run): boolean {
    return hasJustSynchronised && !isNudged && this.around.isOnline;
  }

  /** Only right behind a good synchronisation does an error tell whether a request is at fault, or the server. */
  private isServerFine(run: Run): boolean {
    return this.isServerThere(run) && !this.state.outage;
  }

  /**
   * The first failure is tried again behind a synchronisation, later ones wait for the next occasion. What was set aside
   * stops nothing.
   */
  private fail(answer: Answer, run: Run): void {
    const { response, sending } = answer;
    this.publish(answer);
    const verdict = this.judge(answer, run);
    const item = countFailure(sending.item, verdict, this.around.now);
    const parts = verdict && this.isServerFine(run) ? recordByRecord(item) : [item];
    this.change({ queue: shareTime(this.state.queue.replace(item, parts), this.around.now) });
    this.do({ type: 'save' });
    if (parts.length > 1) return this.goOn(run);
    if (verdict && isSetAside(item)) {
      this.dropRefused(item, response);
      return this.goOn(run);
    }
    this.stop(answer);
    if (item.numOfTries === 1) return this.wantSync();
    if (this.dropRefused(item, response) || this.state.syncNext) this.startRun();
  }

  private goOn({ hasJustSynchronised, offered }: Run): void {
    this.nextStep({ hasJustSynchronised, offered });
  }

  private judge({ sending: { item }, response }: Answer, run: Run): Verdict {
    const isFine = this.isServerFine(run);
    // Where no synchronisation gets through, the changes that it carries are not to blame.
    if (isSynchronisation(item) && !isFine) return null;
    if (isRefusal(response) || (this.isServerThere(run) && isCutOff(item, response))) return 'refused';
    return isFine && isAnswered(response) ? 'failing' : null;
  }

  private stop(answer: Answer): void {
    const { sending, response } = answer;
    const { index, item } = sending;
    if (response.error !== undefined) {
      this.log(`request ${index} ${item.ws} failed | HTTP status ${response.httpStatus} | ${response.error}`);
    }
    const { run, syncNext } = this.state;
    const isWorthAnother = run?.isNudged === true && response.httpStatus === 0;
    this.change({ run: null, syncNext: syncNext || isWorthAnother });
    this.do({ type: 'status', status: 'fail', item });
    this.publish(answer);
  }

  /** True when something was dropped. The technician is told of it, and his screens show what the server knows. */
  private dropRefused(refused: RequestQueueItem, response: QVResponse): boolean {
    const dropped = this.pointlessAfter(refused, response);
    for (const item of dropped) {
      this.do({ type: 'giveUp', answer: { request: item, response } });
      // Noted before anything else is stored: the application may end as soon as the request is gone.
      this.effects.unshift({ type: 'renewRecords', item });
    }
    this.discard(dropped);
    if (dropped.length) this.change({ syncNext: true });
    return dropped.length > 0;
  }

  private pointlessAfter(refused: RequestQueueItem, response: QVResponse): RequestQueueItem[] {
    const waiting = this.state.queue.toArray();
    const isRefusedAgain = (refused.numOfRefusals ?? 0) > 1;
    const states = isRefusedAgain ? statesRefusedWith(refused, response.result, waiting) : [];
    if (states.includes(refused)) return states;
    const isOver = isGivenUp(refused, response, this.around.now) || hasWaitedForLong(refused);
    return isOver ? [refused, ...states, ...signaturesRefusedWith(refused, waiting)] : states;
  }

  /** With a report go its signatures. The log keeps everything. */
  private lose(items: readonly RequestQueueItem[]): void {
    const waiting = this.state.queue.toArray();
    const guids = items.map(({ guid }) => guid);
    const known = waiting.filter(({ guid }) => guids.includes(guid));
    const lost = new Set([...known, ...known.flatMap((item) => signaturesRefusedWith(item, waiting))]);
    for (const item of lost) {
      this.log(`given up at the logout: ${item.ws} | ${describeContent(item)}`);
      this.do({ type: 'renewRecords', item });
    }
    this.discard([...lost]);
  }

  private discard(items: readonly RequestQueueItem[]): void {
    if (!items.length) return;
    const entries = this.state.queue.entries.filter(({ item }) => items.includes(item));
    this.log(`DiscardRequestsFromQueue: discarding requests: ${requestsLog(entries)}`);
    this.remove(...items);
  }

  private remove(...items: RequestQueueItem[]): void {
    this.change({ queue: this.state.queue.remove(items) });
    this.do({ type: 'save' });
  }

  private whileRunning(step: number, act: (run: Run) => void): void {
    const { run } = this.state;
    if (run?.step === step) act(run);
  }

  private get isRequestReady(): boolean {
    return this.state.isOpen && this.next !== null;
  }

  private get next(): QueueEntry | null {
    const { run } = this.state;
    return withoutStalled(this.state).getNext(run && this.isServerFine(run) ? this.around.now : null);
  }

  private get isRunning(): boolean {
    const { run } = this.state;
    return run !== null && 1000 * this.secondsSince(run.since) < run.patience;
  }

  /** The clock may have been set back, which must not hold up the queue until it has caught up. */
  private secondsSince(time: number): number {
    return Math.trunc(Math.abs(this.around.now - time) / 1000);
  }

  private publish({ sending, response }: Answer): void {
    this.do({ type: 'publish', answer: { request: sending.item, response } });
  }

  private log(text: string): void {
    this.do({ type: 'log', text });
  }

  private change(changes: Partial<QueueState>): void {
    this.state = { ...this.state, ...changes };
  }

  private do(...effects: QueueEffect[]): void {
    this.effects.push(...effects);
  }
}

function carriesChanges({ sending }: Answer): boolean {
  return !isEmptyObject(sending.item.localChanges);
}
