import type { Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';

export type PoolSorting = 'distance' | 'priority';

const taskSearchFields = ['Id', 'Name', 'PostalCode', 'Street', 'HouseNumber', 'City'] as const;

const { task_status_deleted, task_status_fixed } = EnumTaskStatus;

/** Nobody has it yet, and there is something to be done. */
export function isInPool({ Status = task_status_deleted, TourEngineerNr }: Task): boolean {
  return Status > task_status_deleted && Status <= task_status_fixed && !TourEngineerNr;
}

/** The nearest first, those without a distance last; by priority they come as the server numbers them. */
export function sortPoolCalls(tasks: readonly Task[], sorting: PoolSorting): readonly Task[] {
  if (sorting === 'priority') return tasks;
  const distance = ({ DistanceToLastKnownEngineerPos: meters }: Task) => meters ?? Number.MAX_VALUE;
  return [...tasks].sort((a, b) => distance(a) - distance(b));
}

export function filterTasksOnSearch(filter: string, task: Task): boolean {
  return taskSearchFields.some((field) => task[field]?.toLowerCase().includes(filter.toLowerCase()));
}
