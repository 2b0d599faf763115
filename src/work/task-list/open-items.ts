import type { TourData } from '../../core/entities/entity-types';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { isContainerChildDue, isTourPaused } from '../day/calls-and-tours';
import {
  type CallListItem,
  isBreakItem,
  isContainerItem,
  isInterruptionItem,
  isPauseItem,
} from '../day/call-list-item';
import {
  enableAllItems,
  enableItem,
  enableItemsOfFirstNetId,
  enableItemsOfTaskType,
} from '../day/enable-call-list-items';
import {
  belongsToTour,
  callsOf,
  childrenOf,
  hasInProgressItem,
  isInProgress,
  isSameItem,
} from '../day/find-call-list-items';
import { timeOfItem } from '../day/time-of-item';
import type { TaskListConfig } from './task-list-config';

export interface OpeningRules {
  readonly activeTour: TourData;
  readonly config: TaskListConfig;
  readonly breaksAsCalls: boolean;
  /** Something was entered for the call that the office doesn't have: it stays open, whoever else reports it done. */
  readonly hasUnsentEntries: (callNr: number) => boolean;
}

/** Opens what may be worked on now, in place: the current item of the active tour, and what the workflow adds. */
export function openItems(items: readonly CallListItem[], rules: OpeningRules): void {
  const ofTour = items.filter((item) => isOpenedByRules(item, rules));
  for (const current of findCurrent(ofTour, rules)) openAround(current, ofTour, rules.breaksAsCalls);
  if (!hasInProgressItem(ofTour)) openBySelection(items, ofTour, rules.config);
  for (const call of callsOf(items)) if (rules.hasUnsentEntries(call.data.Nr)) call.readonly = false;
  if (isTourPaused(rules.activeTour)) for (const call of callsOf(items)) call.readonly = true;
}

/** An absence is never worked on, and a day must not wait for it. */
function isOpenedByRules(item: CallListItem, { activeTour, config }: OpeningRules): boolean {
  const isPause = isBreakItem(item) || isInterruptionItem(item);
  if (item.Type === 'absence' || (isPause && config.absenceFeedback === 'Disabled')) return false;
  return belongsToTour(item, activeTour.Nr);
}

/** Every call under way, also one that a container carries; behind a running pause they wait. Else what comes next. */
function findCurrent(items: readonly CallListItem[], rules: OpeningRules): readonly CallListItem[] {
  const underWay = items.flatMap((item) => [item, ...childrenOf(item)]).filter(isInProgress);
  if (underWay.length) return isPauseItem(underWay[0]) ? [underWay[0]] : underWay;
  return items.filter((item) => mayBeNext(item, rules)).slice(0, 1);
}

function mayBeNext(item: CallListItem, { activeTour, config, breaksAsCalls }: OpeningRules): boolean {
  if (isBreakItem(item)) return breaksAsCalls && isOpen(item);
  if (!isContainerItem(item) || config.ignoreRequiredContainerTasks) return isOpen(item);
  const today = activeTour.Date ?? new Date();
  return isOpen(item) || childrenOf(item).some(({ data }) => isContainerChildDue(data, today));
}

export function isOpen({ status }: CallListItem): boolean {
  return status !== undefined && status < EnumTaskStatus.task_status_06_done;
}

function openAround(current: CallListItem, items: readonly CallListItem[], breaksAsCalls: boolean): void {
  for (const item of items) {
    if (isSameItem(item, current, breaksAsCalls) || (isBreakItem(item) && !breaksAsCalls)) enableItem(item);
    if (isInterruptionItem(item) && isDueBy(item, current)) item.disabled = false;
    childrenOf(item)
      .filter((child) => isSameItem(child, current, breaksAsCalls))
      .forEach(enableItem);
  }
  childrenOf(current).forEach(enableItem);
}

function isDueBy(item: CallListItem, current: CallListItem): boolean {
  return (
    timeOfItem(item) < timeOfItem(current) || (item.sequenceNumber ?? 0) <= (current.sequenceNumber ?? 0)
  );
}

/** While nothing is under way, the workflow may leave the choice to the technician. */
function openBySelection(
  items: readonly CallListItem[],
  ofTour: readonly CallListItem[],
  { callSelectionType, taskTypeForSelection }: TaskListConfig,
): void {
  if (callSelectionType === 'FreeSelection') enableAllItems(ofTour);
  if (callSelectionType === 'DefinedTaskSelection') enableItemsOfTaskType(ofTour, taskTypeForSelection);
  if (callSelectionType === 'NetIdSelection') enableItemsOfFirstNetId(items);
}
