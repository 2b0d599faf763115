/*
 * Gathers what a text can read of a process into one flat record, from the process itself, its
 * current activity and that activity's definition.
 */
import { findElementDefinition } from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  findActivity,
  type Instances,
  type InstanceState,
  type ProcessInstance,
} from '../../state/oxel/instances';

/** What texts can say of the process that they belong to: "{{ Process.LoopCounter }}". */
export interface ProcessInfo {
  readonly Id: string;
  readonly Guid: string;
  readonly Start: Date;
  /** Which round of a loop this is, from 1. */
  readonly LoopCounter?: number;
  readonly State: InstanceState;
  readonly ActivityId: string;
  readonly ActivityGuid: string;
  readonly ActivityStart: Date;
  readonly ActivityName: string;
}

export function toProcessInfo(
  process: ProcessInstance,
  instances: Instances,
  rootElements: RootElements,
): ProcessInfo {
  // Each lookup depends on the one before: without a current activity there is no definition
  // either, and the activity's fields below become empty texts and the start of 1970.
  const activity = findActivity(instances, process.currentActivity);
  const definition = activity && findElementDefinition(rootElements, activity.id);
  // The stored loop counter starts at 0, so 0 is shown as round 1. Without a counter the key is
  // left out altogether.
  return {
    Id: process.id,
    Guid: process.guid,
    Start: process.startTimestamp,
    ...(process.loopCounter !== undefined && { LoopCounter: process.loopCounter + 1 }),
    State: process.state,
    ActivityId: activity?.id ?? '',
    ActivityGuid: activity?.guid ?? '',
    ActivityStart: activity?.startTimestamp ?? new Date(0),
    ActivityName: definition?.name ?? '',
  };
}
