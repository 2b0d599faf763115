/**
 * The scale starts at 1, so 0 is no member.
 */
export enum EnumTaskPriority {
  task_priority_low = 1,
  task_priority_default = 2,
  task_priority_high = 3,
  task_priority_asap_no_optimization = 4,
  task_priority_immediate = 5,
}
