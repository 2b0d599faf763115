import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { findActivity, type ProcessInstance } from '../../../state/oxel/instances';
import { replaceInstances } from '../run/change-instances';
import { type EngineRun, andThen } from '../run/engine-run';
import { giveBack } from '../starting/lines-at-page';
import { findInterrupted } from './find-interrupted';

/**
 * Starts the next step of a process. A screen to which the way behind an event leads back is the same one as before: by
 * its guid all that was typed there is found again.
 */
export function startOrTakeUp(run: EngineRun, process: ProcessInstance): EngineRun {
  const [next, ...others] = process.pendingActivityGuids;
  const activity = findActivity(run.state.instances, next);
  const guid =
    activity?.$type === BpmnElementType.UserTask ? findInterrupted(run, process, activity.id) : null;
  if (!activity || !guid) return andThen(run, { do: 'start activity', guid: next });
  const pendingActivityGuids = [guid, ...others];
  const renamed = replaceInstances(
    run,
    [next],
    [
      { ...process, ...giveBack(process), pendingActivityGuids },
      { ...activity, guid },
    ],
  );
  return andThen(renamed, { do: 'start activity', guid });
}
