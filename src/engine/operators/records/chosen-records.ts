import { findActivities, findCurrentProcess } from '../../../state/oxel/current-process';
import type { ContextEntity, ProcessInstance } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { keeperOfChoices, withChosen } from '../../../state/oxel/work-levels';
import { toTaskName } from '../../definitions/task-name';
import { waysToCalls } from '../../definitions/ways-to-calls';
import { patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';
import { mainEntityOf } from './process-records';

/**
 * Chooses a record for the steps of a process and those behind it; without a guid for the one shown on the page. A process
 * on a record of its type, such as the round of a device, works on the one chosen in it from then on.
 */
export function chooseRecordOperator(run: EngineRun, record: ContextEntity, processGuid = ''): EngineRun {
  const { instances } = run.state;
  const step = processGuid || (findCurrentProcess(run.state)?.guid ?? '');
  const keeper = keeperOfChoices(instances, step);
  if (!keeper) return run;
  const path = walkUp(instances, step);
  const round = path
    .slice(path.indexOf(keeper) + 1)
    .findLast((process) => mainEntityOf(run, process) === record.entityName);
  return patchInstances(
    run,
    { guid: keeper.guid, chosen: withChosen(keeper.chosen ?? [], record) },
    ...(round ? [{ guid: round.guid, entityId: record.entityId, chosen: [record] }] : []),
  );
}

/**
 * What stands behind a call is still about it, until another one is chosen; only the next call activity doesn't open it
 * again. So is what stands behind a tour about its last call. What any other process was about ends with it. Only what was
 * chosen in a round or in the pool, or where there was none before, is there to go on with.
 */
export function putDownRecord(run: EngineRun, process: ProcessInstance): EngineRun {
  const entityName = process.impl === 'call-pool-process' ? 'Task' : mainEntityOf(run, process);
  const keeper = keeperOfChoices(run.state.instances, process.parentGuid);
  if (!entityName || !keeper) return run;
  const chosenIn = ({ chosen }: ProcessInstance, type = entityName) =>
    chosen?.find((record) => record.entityName === type);
  const end = (call: ContextEntity) => chooseRecordOperator(run, { ...call, isOver: true }, keeper.guid);
  if (entityName === 'TourData') {
    const lastCall = chosenIn(process, 'Task');
    return lastCall ? end(lastCall) : run;
  }
  const { entityId = null } = process;
  const next = chosenIn(process);
  const isOfRound = keeperOfChoices(run.state.instances, process.guid) !== process;
  if (next && !next.isOver && (isOfRound || entityId === null))
    return chooseRecordOperator(run, next, keeper.guid);
  const current = chosenIn(keeper);
  if (entityId === null || (current && current.entityId !== entityId)) return run;
  if (entityName === 'Task') return end({ entityName, entityId });
  const chosen = keeper.chosen?.filter((record) => record !== current);
  return patchInstances(run, { guid: keeper.guid, chosen });
}

/** Whether the last step that has led to a call was a list of calls, which says when that is open. */
export function isChosenFromList({ state }: EngineRun, parentGuid = ''): boolean {
  const ways = walkUp(state.instances, parentGuid)
    .flatMap(({ completedActivityGuids }) => findActivities(state.instances, completedActivityGuids))
    .map(({ impl }) => toTaskName(impl))
    .filter((name) => waysToCalls.includes(name));
  return ways.at(-1) === 'call-list';
}
