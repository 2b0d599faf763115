import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import {
  findActivity,
  findProcess,
  InstanceState,
  type Instances,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { isCallListOutput } from '../../../state/oxel/task-output';
import { type EngineRun, type StepOf, andThen } from '../run/engine-run';

/** Takes the next step of a process, or ends it when none is left. */
export function startNextOperator(run: EngineRun, { guid }: StepOf<'start next'>): EngineRun {
  const { instances } = run.state;
  const process = findProcess(instances, guid);
  if (!process) throw new Error('process could not be found');
  if (isWaitingForChild(instances, process)) return run;
  if (!goesOn(process)) return andThen(run, { do: 'finish process', guid, deleteInstance: false });

  const { pendingActivityGuids, readOnly } = process;
  // A read-only process shows its steps and takes none, except the last one left.
  if (readOnly && pendingActivityGuids.length !== 1) return run;
  return andThen(run, { do: 'start activity', guid: pendingActivityGuids[0] });
}

function isWaitingForChild(instances: Instances, process: ProcessInstance): boolean {
  const activity = findActivity(instances, process.currentActivity);
  if (activity?.$type !== BpmnElementType.CallActivity) return false;
  const child = findProcess(instances, activity.calledInstance);
  return child !== null && (child.pendingActivityGuids.length > 0 || child.currentActivity !== null);
}

/** What was opened from the call list to be looked at stays open until the user leaves it. */
function goesOn(process: ProcessInstance): boolean {
  const hasNext = process.state !== InstanceState.COMPLETED && process.pendingActivityGuids.length > 0;
  return hasNext || (process.readOnly && isCallListOutput(process.lastTaskOutput));
}
