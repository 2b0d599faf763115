import { isAttachedProcess } from '../../state/oxel/attached-process';
import {
  type ActivityInstance,
  findActivity,
  findParentInstance,
  InstanceState,
} from '../../state/oxel/instances';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';

/** One run of a step. Taken back and reached again, the step has a new begin. */
export type StepRun = Pick<ActivityInstance, 'guid' | 'startTimestamp'>;

/**
 * 'over' is what is done, taken back or given up. From a step that was 'left', an event has led on in a process around
 * it: whoever comes back there finds it as it was.
 */
export type StepProgress = 'under way' | 'left' | 'over';

export function progressOf(state: OxelEngineStateModel, step: StepRun): StepProgress {
  const activity = findActivity(state.instances, step.guid);
  const process = findParentInstance(state.instances, activity);
  const isOpen = activity?.state === InstanceState.ACTIVE && process?.currentActivity === step.guid;
  if (!isOpen || !isSameRun(activity, step)) return 'over';
  return isAttachedProcess(state, process.guid) ? 'under way' : 'left';
}

export function isSameRun(a: StepRun, b: StepRun): boolean {
  return a.guid === b.guid && Number(a.startTimestamp) === Number(b.startTimestamp);
}
