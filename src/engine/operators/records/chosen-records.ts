import { findCurrentProcess } from '../../../state/oxel/current-process';
import type { ContextEntity, ProcessInstance } from '../../../state/oxel/instances';
import { keeperOfChoices, withChosen } from '../../../state/oxel/work-levels';
import { patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';
import { mainEntityOf } from './process-records';

/** Chooses a record for the steps of a process and those behind it; without a guid for the one shown on the page. */
export function chooseRecordOperator(run: EngineRun, record: ContextEntity, processGuid = ''): EngineRun {
  const keeper = keeperOfChoices(
    run.state.instances,
    processGuid || (findCurrentProcess(run.state)?.guid ?? ''),
  );
  if (!keeper) return run;
  const { guid, chosen = [] } = keeper;
  return patchInstances(run, { guid, chosen: withChosen(chosen, record) });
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
  const isAnother = next !== null && next !== process.entityId;
  if (isAnother) return chooseRecordOperator(run, { entityName, entityId: next }, keeper.guid);
  const current = chosenIn(keeper) ?? process.entityId;
  return current === process.entityId
    ? chooseRecordOperator(run, { entityName, entityId: null }, keeper.guid)
    : run;
}
