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
 * again. What any other process was about ends with it, but a tour: what follows still reports its end.
 */
export function putDownRecord(run: EngineRun, process: ProcessInstance): EngineRun {
  const keeper = keeperOfChoices(run.state.instances, process.parentGuid);
  if (!keeper) return run;
  const next = chosenForNext(run, process);
  if (next) return chooseRecordOperator(run, next, keeper.guid);

  const entityName = mainEntityOf(run, process);
  const { entityId } = process;
  if (!entityName || entityName === 'TourData' || entityId == null) return run;
  const current = keeper.chosen?.find((record) => record.entityName === entityName);
  // He has turned to another one meanwhile.
  if (current && current.entityId !== entityId) return run;
  // It stays one that was fetched for him, or it would be gone from the device with the next start.
  if (entityName === 'Task')
    return chooseRecordOperator(run, { ...current, entityName, entityId, isOver: true }, keeper.guid);
  const chosen = keeper.chosen?.filter((record) => record !== current);
  return patchInstances(run, { guid: keeper.guid, chosen });
}

const aroundCalls = ['tour-process', 'call-pool-process', 'customer-base-process'];

/** What follows goes on with the last call of a tour, the pool or a customer, and with what was chosen in a round or for nothing yet. */
function chosenForNext(run: EngineRun, process: ProcessInstance): ContextEntity | null {
  const find = (type: string | null) => process.chosen?.find(({ entityName }) => entityName === type);
  const call = aroundCalls.includes(process.impl) ? find('Task') : undefined;
  // The day behind a tour doesn't open it again.
  if (call) return process.impl === 'tour-process' ? { ...call, isOver: true } : call;
  const chosen = find(mainEntityOf(run, process));
  const isOfRound = keeperOfChoices(run.state.instances, process.guid) !== process;
  return chosen && !chosen.isOver && (isOfRound || process.entityId == null) ? chosen : null;
}

/** Whether the last step that has led to a call was a list of calls, which says when that is open. */
export function isChosenFromList({ state }: EngineRun, parentGuid = ''): boolean {
  const ways = walkUp(state.instances, parentGuid)
    .flatMap(({ completedActivityGuids }) => findActivities(state.instances, completedActivityGuids))
    .map(({ impl }) => toTaskName(impl))
    .filter((name) => waysToCalls.includes(name));
  return ways.at(-1) === 'call-list';
}
