import { findProcess, InstanceState } from '../../../state/oxel/instances';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, type StepOf, andThen } from '../run/engine-run';
import { bringInFront } from '../starting/lines-at-page';
import { setActiveOperator } from '../starting/set-active';
import { recomputeActivitiesOperator } from './recompute-activities';

/** Shows a process and, unless it is finished or may only be looked at, goes on in it. */
export function continueProcessOperator(run: EngineRun, { ctx }: StepOf<'continue process'>): EngineRun {
  const { guid, readOnly = false, activityId = '', parallelProcessesToActivate = [] } = ctx;
  const process = findProcess(run.state.instances, guid);
  if (!process) throw new Error('process to continue not found');

  const isToBeSeenOnly = readOnly || process.state !== InstanceState.ACTIVE;
  const opened = patchInstances(run, {
    guid,
    readOnly: isToBeSeenOnly,
    ...(!isToBeSeenOnly && { workTimestamp: process.workTimestamp ?? run.now }),
  });
  // An event takes the page only with its next screen, and gives it back.
  const shown = activityId ? patchInstances(opened, bringInFront(process)) : setActiveOperator(opened, guid);
  const activated = patchInstances(shown, ...parallelProcessesToActivate);
  if (isToBeSeenOnly) return activated;
  return andThen(recomputeActivitiesOperator(activated, guid, activityId), { do: 'start next', guid });
}
