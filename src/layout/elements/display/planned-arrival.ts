import { formatRelativeDistance } from '../../../core/dates/date-texts';
import type { Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { isSetDate } from '../../model/field-values';

export interface PlannedArrival {
  readonly text: string;
  readonly color: string;
}

/** How far off the planned arrival is, and whether the technician is late for it. */
export function plannedArrival(task: Pick<Task, 'Status' | 'TourArrival'>, now: Date): PlannedArrival {
  const { TourArrival: arrival, Status: status } = task;
  if (!isSetDate(arrival)) return { text: '', color: 'primary' };
  return {
    text: formatRelativeDistance(arrival, now),
    color: arrival >= now ? 'primary' : colorWhenPast(status ?? 0),
  };
}

function colorWhenPast(status: number): string {
  if (status >= EnumTaskStatus.task_status_06_done) return 'primary';
  return status === EnumTaskStatus.task_status_05_arrival ? 'medium' : 'danger';
}
