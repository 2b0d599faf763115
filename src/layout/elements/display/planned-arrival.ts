import { isSameDay, startOfDay } from 'date-fns';
import { isSetDate } from '../../../core/dates/date-tests';
import { formatRelativeDistance } from '../../../core/dates/date-texts';
import { addTimeOfDay } from '../../../core/dates/times-of-day';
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
  return {
    text: formatRelativeDistance(arrival, now),
    color: arrival >= now ? 'primary' : colorWhenPast(status ?? 0),
  };
}

/** A mere time of day is kept on the first day of the epoch; it means the day of the tour. */
function arrivalOf({ TourArrival: arrival, TourDate: day }: ArrivalFields, now: Date): Date | null {
  if (!isSetDate(arrival)) return null;
  if (!isSameDay(arrival, new Date(1970, 0, 1))) return arrival;
  return addTimeOfDay(startOfDay(isSetDate(day) ? day : now), arrival);
}

function colorWhenPast(status: number): string {
  if (status >= EnumTaskStatus.task_status_06_done) return 'primary';
  return status === EnumTaskStatus.task_status_05_arrival ? 'medium' : 'danger';
}
