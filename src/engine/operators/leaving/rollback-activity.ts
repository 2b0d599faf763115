import { findActivities } from '../../../state/oxel/current-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { isUserActivity } from '../../../state/oxel/definitions/element-kinds';
import { findActivity, findParentInstance, InstanceState } from '../../../state/oxel/instances';
import { patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';
import { forgetLoops } from './drop-steps';

/** Takes a process back from its current step to the screen before it; everything between is to be done again. */
export function rollbackActivityOperator(run: EngineRun, guid: string): EngineRun {
  const process = findParentInstance(run.state.instances, findActivity(run.state.instances, guid));
  if (process?.currentActivity !== guid) return run;
  // In a read-only process a finished step stays the current one.
  const before = process.completedActivityGuids.filter((step) => step !== guid);
  const completed = findActivities(run.state.instances, before);
  const at = completed.findLastIndex((activity) => activity.$type === BpmnElementType.UserTask);
  if (at < 0) return run;

  const guids = completed.map((activity) => activity.guid);
  const again = [...guids.slice(at + 1), guid, ...process.pendingActivityGuids];
  return patchInstances(
    forgetLoops(run, process, again),
    {
      guid: process.guid,
      currentActivity: guids[at],
      currentIndex: completed.slice(0, at).filter(isUserActivity).length,
      completedActivityGuids: guids.slice(0, at),
      pendingActivityGuids: again,
    },
    { guid: guids[at], state: InstanceState.ACTIVE },
    ...again.map((step) => ({ guid: step, state: InstanceState.INITIALIZED })),
  );
}
