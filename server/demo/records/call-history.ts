import { EnumTaskStatus } from '../../../src/core/entities/enums/calls/enum-task-status';
import type { WireRecord } from '../../records/wire-record';
import type { DemoDays } from '../demo-days';

/** Somebody who has left: nobody finds these calls in a tour of today. */
const formerEngineer = 90;

const { task_status_06_done, task_status_07_customer_not_met, task_status_10_done_partially } =
  EnumTaskStatus;

/** What was done in the last two years: the customer, how many days ago, the type of call and how it ended. */
const earlier: readonly (readonly [customer: number, days: number, type: number, status: EnumTaskStatus])[] =
  [
    [2, 43, 1, task_status_06_done],
    [2, 90, 1, task_status_06_done],
    [2, 152, 2, task_status_07_customer_not_met],
    [2, 177, 1, task_status_10_done_partially],
    [2, 273, 2, task_status_06_done],
    [2, 365, 1, task_status_06_done],
    [1, 61, 1, task_status_06_done],
    [3, 120, 1, task_status_06_done],
    [7, 14, 1, task_status_10_done_partially],
  ];

export function earlierCalls(
  { midnight, at }: DemoDays,
  callAt: (nr: number, customer: number) => Partial<WireRecord<'Task'>>,
): readonly Partial<WireRecord<'Task'>>[] {
  return earlier.map(([customer, days, TaskType, Status], place) => ({
    ...callAt(place + 101, customer),
    TaskType,
    Status,
    TourEngineerNr: formerEngineer,
    TourDate: midnight(-days),
    TourArrival: at('09:40', -days),
    TourSequence: 1,
  }));
}
