import type { AbsenceType, Interruption, Task, TaskType } from '../../core/entities/entity-types';
import type { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';

/** One entry of the technician's day. Whether it may be worked on is settled last, in place. */
export type CallListItem = TaskItem | BreakItem | InterruptionItem | AbsenceItem;

interface CommonFields {
  readonly time?: Date | string;
  /** The position within its tour. */
  readonly sequenceNumber?: number;
  /** Which of the listed tours it belongs to, from 1. */
  readonly tourIndex: number;
  readonly status?: EnumTaskStatus;
  relations: readonly TourItemRelation[];
  /** A pause that can't be started now. */
  disabled: boolean;
  /** Not open for work now. */
  readonly: boolean;
}

export interface TaskItem extends CommonFields {
  readonly Type: 'task' | 'container' | 'containerChild';
  readonly TaskType?: TaskType;
  readonly data: Task;
  /** The calls that a container carries. */
  readonly children?: readonly TaskItem[];
}

export interface BreakItem extends CommonFields {
  readonly Type: 'break';
  readonly breakType: number;
  readonly data: BreakItemData;
}

export interface BreakItemData {
  readonly start: Date;
  readonly end: Date;
  /** Minutes. */
  readonly duration: number;
  readonly status?: EnumTaskStatus;
  readonly tourNr?: number;
  readonly timeWindowStart?: Date;
  readonly timeWindowEnd?: Date;
}

export interface InterruptionItem extends CommonFields {
  readonly Type: 'interruption';
  readonly data: Interruption;
}

export interface AbsenceItem extends CommonFields {
  readonly Type: 'absence';
  readonly data: AbsenceItemData;
}

export interface AbsenceItemData extends AbsenceType {
  readonly date?: Date;
  readonly hexColor: string;
  readonly localizedTitle: string;
}

/** In which order two calls of a tour belong. */
export interface TourItemRelation {
  readonly relationType: number;
  readonly relatedCallNr: number;
  /** The relation stands at the other call. */
  readonly isMainRelationCall: boolean;
}

export function isTaskItem(item: CallListItem): item is TaskItem {
  return item.Type === 'task' || item.Type === 'containerChild';
}

export function isContainerItem(item: CallListItem): item is TaskItem {
  return item.Type === 'container';
}

export function isBreakItem(item: CallListItem): item is BreakItem {
  return item.Type === 'break';
}

export function isInterruptionItem(item: CallListItem): item is InterruptionItem {
  return item.Type === 'interruption';
}

/** Breaks and interruptions: they are started and ended, not worked on. */
export function isPauseItem(item: CallListItem): item is BreakItem | InterruptionItem {
  return isBreakItem(item) || isInterruptionItem(item);
}

export function getCallListItemId(item: CallListItem): string {
  const { sequenceNumber } = item;
  if (isBreakItem(item)) return ['break', item.data.tourNr, item.breakType, sequenceNumber].join('_');
  if (!isInterruptionItem(item)) return String(numberOf(item));
  const { tagestour, reihenfolge } = item.data;
  return ['interruption', numberOf(item), tagestour, reihenfolge, sequenceNumber].join('_');
}

export interface TaskItemOptions {
  readonly Type?: TaskItem['Type'];
  readonly disabled?: boolean;
  readonly tourIndex?: number;
}

/** Every call begins read-only; the rules of the tour open some of them. */
export function toTaskItem(task: Task, options: TaskItemOptions, taskType?: TaskType): TaskItem {
  const { RelationType: relationType, RelationNr: relatedCallNr } = task;
  return {
    Type: options.Type ?? 'task',
    TaskType: taskType,
    time: task.TourArrival,
    disabled: options.disabled ?? false,
    readonly: true,
    sequenceNumber: task.TourSequence,
    tourIndex: options.tourIndex ?? 1,
    status: task.Status,
    relations:
      relationType && relatedCallNr ? [{ relationType, relatedCallNr, isMainRelationCall: false }] : [],
    data: task,
  };
}

function numberOf({ data }: CallListItem): number {
  if ('Nr' in data && data.Nr) return data.Nr;
  return ('NR' in data && data.NR) || 0;
}
