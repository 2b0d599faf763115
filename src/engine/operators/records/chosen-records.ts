import { findActivities, findCurrentProcess } from '../../../state/oxel/current-process';
import type { ContextEntity, ProcessInstance } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { keeperOfChoices, withChosen } from '../../../state/oxel/work-levels';
import { toTaskName } from '../../definitions/task-name';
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
 * Puts the record of a process down that ends: the next one must not open it again. Whoever has chosen another one in it
 * goes on with that. A tour stays chosen, as what follows it still reports its end.
 */
export function putDownRecord(run: EngineRun, process: ProcessInstance): EngineRun {
  const entityName = mainEntityOf(run, process);
  const keeper = keeperOfChoices(run.state.instances, process.parentGuid);
  if (!entityName || !keeper || process.impl === 'tour-process') return run;
  const chosenIn = ({ chosen }: ProcessInstance) =>
    chosen?.find((record) => record.entityName === entityName)?.entityId;
  const next = chosenIn(process) ?? null;
  const isOfRound = keeperOfChoices(run.state.instances, process.guid) !== process;
  if (next !== null && (isOfRound || next !== process.entityId))
    return chooseRecordOperator(run, { entityName, entityId: next }, keeper.guid);
  const current = chosenIn(keeper) ?? process.entityId;
  return current === process.entityId
    ? chooseRecordOperator(run, { entityName, entityId: null }, keeper.guid)
    : run;
}

/** The steps by which a technician comes to a call. */
export const waysToCalls: readonly string[] = ['call-list', 'select-call', 'load-call-by-id', 'call-pool'];

/** Whether the last step that has led to a call was a list of calls, which says when that is open. */
export function isChosenFromList({ state }: EngineRun, parentGuid = ''): boolean {
  const ways = walkUp(state.instances, parentGuid)
    .flatMap(({ completedActivityGuids }) => findActivities(state.instances, completedActivityGuids))
    .map(({ impl }) => toTaskName(impl))
    .filter((name) => waysToCalls.includes(name));
  return ways.at(-1) === 'call-list';
}
