import { createUuid } from '../../../core/utility/values/uuid';
import { findCurrentActivity } from '../../../state/oxel/current-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { type ActivityInstance, InstanceState, type ProcessInstance } from '../../../state/oxel/instances';
import { putInstances } from '../run/change-instances';
import { type EngineRun, andThen } from '../run/engine-run';

/** An operation that no workflow needs to name. */
const settling = 'settle-call';

/**
 * Gives the process of a call one more step before it ends, which sees to what only this device has of the call. Null
 * when there is nothing to see to, or when that is done.
 */
export function settleCall(run: EngineRun, process: ProcessInstance): EngineRun | null {
  const isWorkedOn =
    process.impl === 'call-process' && process.state === InstanceState.ACTIVE && !process.readOnly;
  const isSettled = findCurrentActivity(run.state.instances, process)?.impl === settling;
  if (!isWorkedOn || isSettled || !run.world.isToBeSettled(process)) return null;
  const step: ActivityInstance = {
    guid: createUuid(),
    parentGuid: process.guid,
    id: settling,
    $type: BpmnElementType.ServiceTask,
    impl: settling,
    state: InstanceState.INITIALIZED,
  };
  const extended = { ...process, pendingActivityGuids: [step.guid] };
  return andThen(putInstances(run, extended, step), { do: 'start activity', guid: step.guid });
}
