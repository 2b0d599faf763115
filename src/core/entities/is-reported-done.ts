import { EnumTaskStatus } from './enums/calls/enum-task-status';
import type { Task } from './entity-types';

/** Whatever came of it. What is left to do of a call that is done in part is still the technician's. */
export function isReportedDone({ Status = 0 }: Pick<Task, 'Status'>): boolean {
  return (
    Status >= EnumTaskStatus.task_status_06_done && Status !== EnumTaskStatus.task_status_10_done_partially
  );
}
