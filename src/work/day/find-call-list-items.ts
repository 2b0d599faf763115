import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import {
  type CallListItem,
  getCallListItemId,
  isBreakItem,
  isContainerItem,
  isInterruptionItem,
  isPauseItem,
  isTaskItem,
  type TaskItem,
} from './call-list-item';
import { isStatusUnderWay } from './calls-and-tours';
import { timeOfItem } from './time-of-item';

/** Finds the call with a number, or the pause with an id. */
export function findCallListItemById(items: readonly CallListItem[], id: string): CallListItem | undefined {
  return items.find((item) => {
    if (isPauseItem(item)) return getCallListItemId(item) === id;
    return (isTaskItem(item) || isContainerItem(item)) && item.data.Nr === Number(id);
  });
}

/** The latest of a tour's done items. */
export function findLastDoneItem(items: readonly CallListItem[], tourNr: number): CallListItem | null {
  const done = items.filter((item) => belongsToTour(item, tourNr) && isDone(item));
  return done.reduce<CallListItem | null>(
    (last, item) => (last && timeOfItem(item) <= timeOfItem(last) ? last : item),
    null,
  );
}

/** The earliest of a tour's confirmed items. */
export function findFirstConfirmedItem(items: readonly CallListItem[], tourNr: number): CallListItem | null {
  const confirmed = items.filter(
    (item) => belongsToTour(item, tourNr) && item.status === EnumTaskStatus.task_status_confirmed,
  );
  return confirmed.reduce<CallListItem | null>(
    (first, item) => (first && timeOfItem(item) >= timeOfItem(first) ? first : item),
    null,
  );
}

export function belongsToTour(item: CallListItem, tourNr: number): boolean {
  switch (item.Type) {
    case 'break':
      return !item.data.tourNr || item.data.tourNr === tourNr;
    case 'interruption':
      return item.data.TourId === tourNr;
    case 'absence':
      return item.data.NR === tourNr;
    default:
      return item.data.TourNr === tourNr;
  }
}

/** Whether two items stand for the same thing, though built at different times. */
export function isSameItem(a: CallListItem, b: CallListItem, breaksBySequence: boolean): boolean {
  if (a.Type !== b.Type) return false;
  if (isBreakItem(a) && isBreakItem(b)) {
    return breaksBySequence ? a.sequenceNumber === b.sequenceNumber : a.breakType === b.breakType;
  }
  const [one, other] = [a.data, b.data];
  if ('Nr' in one && 'Nr' in other) return one.Nr === other.Nr;
  return 'NR' in one && 'NR' in other && one.NR === other.NR;
}

/** The last word on the order of two items at the same position: pauses stand first, as they begin. */
export function compareBreaksFirst(a: CallListItem, b: CallListItem): number {
  const [isPauseA, isPauseB] = [isPauseItem(a), isPauseItem(b)];
  if (isPauseA !== isPauseB) return isPauseA ? -1 : 1;
  return isPauseA ? startOfPause(a) - startOfPause(b) : 0;
}

export function isDone({ status }: CallListItem): boolean {
  return status !== undefined && status >= EnumTaskStatus.task_status_06_done;
}

export function hasInProgressItem(items: readonly CallListItem[]): boolean {
  return items.some(isInProgress);
}

export function isInProgress({ status }: CallListItem): boolean {
  return isStatusUnderWay(status);
}

/** Most breaks have no window of their own, and what was entered without a time has no start. */
function startOfPause(item: CallListItem): number {
  const start = isBreakItem(item) ? item.data.timeWindowStart : isInterruptionItem(item) && item.data.Start;
  return Number(start || 0) || Number(timeOfItem(item));
}

/** Also those that containers carry. */
export function callsOf(items: readonly CallListItem[]): readonly TaskItem[] {
  const calls = items.filter((item) => isTaskItem(item) || isContainerItem(item));
  return calls.flatMap((item) => [item, ...childrenOf(item)]);
}

export function childrenOf(item: CallListItem): readonly TaskItem[] {
  return (isContainerItem(item) && item.children) || [];
}
