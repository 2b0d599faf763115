/*
 * Turns the planned arrival of a task into a relative text with a colour. The moment is put
 * together first; then the given now decides both the wording and whether the state of the task
 * matters. The result ages with the clock, so callers must ask again.
 */
import { isSetDate } from '../../../core/dates/date-tests';
import { formatRelativeDistance } from '../../../core/dates/date-texts';
import { momentOnDay } from '../../../core/dates/times-of-day';
import type { Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';

export interface PlannedArrival {
  readonly text: string;
  readonly color: string;
}

type ArrivalFields = Partial<Pick<Task, 'Status' | 'TourArrival' | 'TourDate'>>;

/** How far off the planned arrival is, and whether the technician is late for it. */
export function plannedArrival(task: ArrivalFields, now: Date): PlannedArrival {
  const { Status: status } = task;
  const arrival = arrivalOf(task, now);
  if (!arrival) return { text: '', color: 'primary' };
  // An arrival at exactly now is not late yet. A missing status counts as 0, which is danger once
  // the moment has passed.
  return {
    text: formatRelativeDistance(arrival, now),
    color: arrival >= now ? 'primary' : colorWhenPast(status ?? 0),
  };
}

function arrivalOf({ TourArrival: arrival, TourDate: day }: ArrivalFields, now: Date): Date | null {
  // 12:10 on a day in 1970 with a tour date of 1 May 2024 becomes 12:10 on that day. Without a
  // tour date the day of now is taken.
  return isSetDate(arrival) ? momentOnDay(arrival, day ?? now) : null;
}

function colorWhenPast(status: number): string {
  // This comes first, so that a finished task, or one in a later state, is no longer marked as
  // late.
  if (status >= EnumTaskStatus.task_status_06_done) return 'primary';
  return status === EnumTaskStatus.task_status_05_arrival ? 'medium' : 'danger';
}
