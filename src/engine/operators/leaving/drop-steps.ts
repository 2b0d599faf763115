import { findActivity, type ProcessInstance } from '../../../state/oxel/instances';
import { deleteInstances, patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';

/** Deletes steps of a process and forgets the loops they were in: entered again, a loop starts from its first round. */
export function dropSteps(run: EngineRun, process: ProcessInstance, guids: readonly string[]): EngineRun {
  return deleteInstances(forgetLoops(run, process, guids), ...guids);
}

export function forgetLoops(run: EngineRun, process: ProcessInstance, guids: readonly string[]): EngineRun {
  const called = new Set(guids.map((guid) => findActivity(run.state.instances, guid)?.calledElement));
  const loops = Object.entries(process.multiInstanceExecutions);
  const kept = loops.filter(([id]) => !called.has(id));
  return kept.length === loops.length
    ? run
    : patchInstances(run, { guid: process.guid, multiInstanceExecutions: Object.fromEntries(kept) });
}
