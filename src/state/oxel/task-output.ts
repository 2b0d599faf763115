import type { EntityId } from '../../core/entities/entity-slice';

/**
 * What a finished task leaves to the steps after it: conditions and texts read it as `Output`. The engine itself
 * looks only at the fields named here; each screen and service task adds its own.
 */
export interface TaskOutput {
  readonly Type?: string;
  /** Of the call list: the chosen call may be looked at but not worked on. */
  readonly readonly?: boolean;
  /** The record that the task selected. */
  readonly activeId?: EntityId | null;
  /** The type of that record where the office may have yet to number it. */
  readonly activeEntity?: string;
  readonly [field: string]: unknown;
}

export interface UserTaskOutput extends TaskOutput {
  readonly Type: 'UserTaskOutput';
  readonly Id: string;
  readonly TriggerItemId: string;
  readonly TriggerItemType: string;
}

export interface CallListOutput extends TaskOutput {
  readonly Type: 'CallListOutput';
  readonly Id: string;
  readonly CallListItemType: string;
  readonly CallListItemId: EntityId;
  readonly disabled: boolean;
  readonly readonly: boolean;
}

export interface CallCreateOutput extends TaskOutput {
  readonly Type: 'CallCreateOutput';
  readonly Id: string;
  readonly CallId: EntityId;
}

/** A process entered through the call list behaves differently while it is read-only. */
export function isCallListOutput(output: TaskOutput | null | undefined): boolean {
  return output?.Type === 'CallListOutput';
}
