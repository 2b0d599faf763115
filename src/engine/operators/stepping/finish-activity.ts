import { findActivity, findParentInstance, InstanceState } from '../../../state/oxel/instances';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, type StepOf, andThen } from '../run/engine-run';
import { OxelEngineError, OxelEngineErrorText } from '../run/oxel-engine-error';

/** Completes the current step of a process and goes on to the next. */
export function finishActivityOperator(
  run: EngineRun,
  { guid, output, activeId }: StepOf<'finish activity'>,
): EngineRun {
  const activity = findActivity(run.state.instances, guid);
  if (!activity) throw new OxelEngineError(OxelEngineErrorText.FinishActivity_CurrentActivityNotAvailable);
  const process = findParentInstance(run.state.instances, activity);
  // In a read-only process a finished step stays the current one; it can't be finished again.
  if (process?.currentActivity !== guid || activity.state === InstanceState.COMPLETED) {
    throw new OxelEngineError(OxelEngineErrorText.FinishActivity_ActivityNotActiveInProcess);
  }
  const finished = patchInstances(
    run,
    {
      guid: process.guid,
      completedActivityGuids: [...process.completedActivityGuids, guid],
      ...(output && { lastTaskOutput: { ...output, activeId } }),
    },
    { guid, state: InstanceState.COMPLETED, endTimestamp: run.now, hasOutput: Boolean(output) },
  );
  return andThen(finished, { do: 'start next', guid: process.guid });
}
