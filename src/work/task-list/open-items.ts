import type { TourData } from '../../core/entities/entity-types';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { isContainerChildDue, isTourPaused } from '../day/calls-and-tours';
import {
  type CallListItem,
  isBreakItem,
  isContainerItem,
  isInterruptionItem,
  isTaskItem,
  type TaskItem,
} from '../day/call-list-item';
import {
  enableAllItems,
  enableItem,
  enableItemsOfFirstNetId,
  enableItemsOfTaskType,
} from '../day/enable-call-list-items';
import { belongsToTour, hasInProgressItem, isInProgress, isSameItem } from '../day/find-call-list-items';
import { timeOfItem } from '../day/time-of-item';
import type { TaskListConfig } from './task-list-config';

export interface OpeningRules {
  readonly activeTour: TourData;
  readonly config: TaskListConfig;
  readonly breaksAsCalls: boolean;
}

/** Opens what may be worked on now, in place: the current item of the active tour, and what the workflow adds. */
export function openItems(items: readonly CallListItem[], rules: OpeningRules): void {
  const ofTour = items.filter((item) => isOpenedByRules(item, rules));
  const current = findInProgress(ofTour) ?? ofTour.find((item) => mayBeNext(item, rules));
  if (current) openAround(current, ofTour, rules.breaksAsCalls);
  if (!hasInProgressItem(ofTour)) openBySelection(items, ofTour, rules.config);
  if (isTourPaused(rules.activeTour)) closeCalls(items);
}

/** Nobody works while he pauses; a break that wasn't planned has no place in the list that would say so. */
function closeCalls(items: readonly CallListItem[]): void {
  const calls = items.filter((item) => isTaskItem(item) || isContainerItem(item));
  for (const call of calls.flatMap((item) => [item, ...childrenOf(item)])) call.readonly = true;
}

/** An absence is never worked on, and a day must not wait for it. */
function isOpenedByRules(item: CallListItem, { activeTour, config }: OpeningRules): boolean {
  const isPause = isBreakItem(item) || isInterruptionItem(item);
  if (item.Type === 'absence' || (isPause && config.absenceFeedback === 'Disabled')) return false;
  return belongsToTour(item, activeTour.Nr);
}

/** Also a call that a container carries. */
function findInProgress(items: readonly CallListItem[]): CallListItem | undefined {
  return items.flatMap((item) => [item, ...childrenOf(item)]).find(isInProgress);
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

function childrenOf(item: CallListItem): readonly TaskItem[] {
  return (isContainerItem(item) && item.children) || [];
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
