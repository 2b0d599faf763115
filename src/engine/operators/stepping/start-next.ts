import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import {
  findActivity,
  findProcess,
  InstanceState,
  type Instances,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { calledBy, shownBeside } from '../../../state/oxel/process-chain';
import { isCallListOutput } from '../../../state/oxel/task-output';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, type StepOf, andThen } from '../run/engine-run';
import { giveBack } from '../starting/lines-at-page';
import { settleCall } from './settle-call';
import { startOrTakeUp } from './start-or-take-up';

/** Takes the next step of a process, or ends it when none is left. */
export function startNextOperator(run: EngineRun, { guid }: StepOf<'start next'>): EngineRun {
  const { instances } = run.state;
  const process = findProcess(instances, guid);
  if (!process) throw new Error('process could not be found');
  if (isWaitingForChild(instances, process)) return run;
  if (!goesOn(process)) {
    // What its last screens have covered comes back first.
    const atEnd = patchInstances(run, giveBack(process));
    if (isCovered(atEnd.state.instances, findProcess(atEnd.state.instances, guid))) return atEnd;
    return settleCall(run, process) ?? andThen(run, { do: 'finish process', guid, deleteInstance: false });
  }

  const [next, ...others] = process.pendingActivityGuids;
  if (process.readOnly && !(others.length === 0 && isScreen(instances, next))) return run;
  return startOrTakeUp(run, process);
}

/** A read-only process shows its steps and takes none, except a last screen: an operation would run by being looked at. */
function isScreen(instances: Instances, guid: string): boolean {
  return findActivity(instances, guid)?.$type === BpmnElementType.UserTask;
}

function isWaitingForChild(instances: Instances, process: ProcessInstance): boolean {
  const child = calledBy(instances, process);
  return child !== null && (child.pendingActivityGuids.length > 0 || child.currentActivity !== null);
}

/** It ends once the technician is done with what he does in its place: its last step may have sent him there. */
function isCovered(instances: Instances, process: ProcessInstance | null): boolean {
  return shownBeside(instances, process)?.state === InstanceState.ACTIVE;
}

/** What was opened from the call list to be looked at stays open until the user leaves it. */
function goesOn(process: ProcessInstance): boolean {
  const hasNext = process.state !== InstanceState.COMPLETED && process.pendingActivityGuids.length > 0;
  return hasNext || (process.readOnly && isCallListOutput(process.lastTaskOutput));
}
