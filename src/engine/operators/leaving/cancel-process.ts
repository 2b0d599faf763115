import { findCurrentNonParallelProcess } from '../../../state/oxel/current-process';
import { isSubProcess } from '../../../state/oxel/definitions/element-kinds';
import { findRootElement } from '../../../state/oxel/definitions/find-definition';
import {
  findActivity,
  findParentInstance,
  isLiveInstance,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { findCancelEvent } from '../../definitions/cancel-event';
import { putDownRecord } from '../records/chosen-records';
import { type EngineRun, andThen } from '../run/engine-run';
import { OxelEngineError, OxelEngineErrorText } from '../run/oxel-engine-error';

/**
 * Leaves the process shown by the cancel event of the activity that called it, and puts its record down. The process
 * can be opened again.
 */
export function cancelProcessOperator(run: EngineRun): EngineRun {
  const process = findCurrentNonParallelProcess(run.state);
  if (!process) throw new OxelEngineError(OxelEngineErrorText.CancelProcess_ProcessNotDefined);
  return leaveProcess(run, process);
}

export function leaveProcess(run: EngineRun, process: ProcessInstance): EngineRun {
  const caller = findCaller(run, process);
  const cancelEvent = caller && findCancelEventOf(run, caller);
  if (!cancelEvent) throw new OxelEngineError(OxelEngineErrorText.CancelProcess_NoCancelEvent);
  return andThen(putDownRecord(run, process), {
    do: 'continue process',
    ctx: { guid: caller.guid, activityId: cancelEvent.id },
  });
}

function findCaller(run: EngineRun, process: ProcessInstance): ProcessInstance | null {
  const isCalled = isSubProcess(process) && isLiveInstance(run.state.instances, process.parentGuid);
  return isCalled ? findParentInstance(run.state.instances, process) : null;
}

function findCancelEventOf(run: EngineRun, caller: ProcessInstance) {
  const definition = findRootElement(run.state.definitions.rootElements, caller.id);
  const activity = findActivity(run.state.instances, caller.currentActivity);
  return activity && findCancelEvent(definition?.flowElements ?? {}, activity.id);
}
