import { findRootElement } from '../../../state/oxel/definitions/find-definition';
import { findActivity, type ProcessInstance } from '../../../state/oxel/instances';
import { isBehindEvent } from '../../paths/behind-event';
import { replaceInstances } from '../run/change-instances';
import { type EngineRun, andThen } from '../run/engine-run';

/**
 * Starts the next step of a process. A screen to which the way behind an event leads back is the same one as before: by
 * its guid all that was typed there is found again.
 */
export function startOrTakeUp(run: EngineRun, process: ProcessInstance): EngineRun {
  const [next, ...others] = process.pendingActivityGuids;
  const activity = findActivity(run.state.instances, next);
  const guid = activity && findInterrupted(run, process, activity.id);
  if (!guid) return andThen(run, { do: 'start activity', guid: next });
  const pendingActivityGuids = [guid, ...others];
  const renamed = replaceInstances(
    run,
    [next],
    [
      { ...process, pendingActivityGuids },
      { ...activity, guid },
    ],
  );
  return andThen(renamed, { do: 'start activity', guid });
}

/** One that this very action interrupts begins anew, and its timers with it. */
function findInterrupted({ state, before }: EngineRun, process: ProcessInstance, id: string): string | null {
  const guid = process.interrupted?.[id];
  if (!guid || findActivity(before.instances, guid)) return null;
  const { flowElements = {} } = findRootElement(state.definitions.rootElements, process.id) ?? {};
  return isBehindEvent(state.instances, process, flowElements) ? guid : null;
}
