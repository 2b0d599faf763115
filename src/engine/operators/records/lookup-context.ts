import { findProcess, type ProcessInstance } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import type { EngineRun } from '../run/engine-run';
import type { LookupContext } from '../run/engine-world';
import { mainEntityOf } from './process-records';

/**
 * Where the records of a process are looked up. The stores don't know a process that this action has started: it is
 * looked up through the nearest one around it that they know, with the record that the new one works on.
 */
export function lookupContext(run: EngineRun, process: ProcessInstance): LookupContext {
  const path = walkUp(run.state.instances, process.guid);
  const known = path.findLast((around) => findProcess(run.before.instances, around.guid));
  const started = path.slice(known ? path.indexOf(known) + 1 : 0);
  return { parentGuid: known?.guid ?? '', ...recordOfInnermost(run, started) };
}

function recordOfInnermost(run: EngineRun, processes: readonly ProcessInstance[]): LookupContext {
  for (const process of processes.toReversed()) {
    const selectedEntityName = mainEntityOf(run, process);
    if (selectedEntityName && process.entityId) {
      return { selectedEntityName, selectedEntityId: process.entityId };
    }
  }
  return {};
}
