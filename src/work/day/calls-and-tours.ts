import { isSetDate, unsetDate } from '../../core/dates/date-tests';
import { dayOfOffice } from '../../core/dates/office-days';
import { addTimeOfDay, todayAtMidnight } from '../../core/dates/times-of-day';
import type { Task, TourData } from '../../core/entities/entity-types';
import { EnumTaskMainType } from '../../core/entities/enums/calls/enum-task-main-type';
import { EnumTaskRelationType } from '../../core/entities/enums/calls/enum-task-relation-type';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { EnumTourStatus } from '../../core/entities/enums/resources/enum-tour-status';
import { hasFlags } from '../../core/utility/values/bit-flags';

/** The day on which a call is to be done; a carried one has a day of its own. */
export function getTaskDate(task: Task, tour?: TourData | null): Date {
  if ((task.CarrierTaskNr ?? 0) > 0 && isSetDate(task.PreContainerDate))
    return dayOfOffice(task.PreContainerDate);
  if (isSetDate(task.TourDate)) return task.TourDate;
  return tour?.Date ?? todayAtMidnight();
}

/** The technician drives to the call or works on it. */
export function isStatusUnderWay(status: EnumTaskStatus | undefined): boolean {
  return (
    status === EnumTaskStatus.task_status_04_approach || status === EnumTaskStatus.task_status_05_arrival
  );
}

const mainTypesBoundToOthers: readonly (EnumTaskMainType | undefined)[] = [
  EnumTaskMainType.task_main_type_a_b_call,
  EnumTaskMainType.task_main_type_a_b_direct,
  EnumTaskMainType.task_main_type_a_b_single,
];

const relationsToCallBefore: readonly (EnumTaskRelationType | undefined)[] = [
  EnumTaskRelationType.task_relation_type_in_same_tour_before,
  EnumTaskRelationType.task_relation_type_in_same_tour_common_right_before,
  EnumTaskRelationType.task_relation_type_in_same_tour_right_before,
];

/** Stops at a depot and calls that are bound to another one. */
export function isDepotStopOrRelatedCall(task: Task): boolean {
  return (
    task.DepotStop === true ||
    mainTypesBoundToOthers.includes(task.MainType) ||
    relationsToCallBefore.includes(task.RelationType)
  );
}

/** Whether a carried call has to be prepared by that day. */
export function isContainerChildDue(task: Task, date: Date): boolean {
  const { DateFrom, PreContainerStatus = 0, Status = 0 } = task;
  return (
    dayOfOffice(DateFrom ?? unsetDate) <= date &&
    PreContainerStatus >= EnumTaskStatus.task_status_confirmed &&
    PreContainerStatus < EnumTaskStatus.task_status_06_done &&
    Status < EnumTaskStatus.task_status_06_done
  );
}

export function beginOfTour({ Date: day = unsetDate, Begin }: TourData): number {
  return Number(isSetDate(Begin) ? addTimeOfDay(day, Begin) : day);
}

/** Whether the tour was on a day before that of the other one. */
export function isEarlierTour(tour: TourData | null, other: TourData | null): boolean {
  return Number(tour?.Date ?? Infinity) < Number(other?.Date ?? 0);
}

export function isTourPaused(tour: TourData): boolean {
  return hasFlags(tour.Status ?? 0, EnumTourStatus.tourstatus_paused);
}
