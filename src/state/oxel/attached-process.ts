import { findCurrentActivity } from './current-process';
import { findParentInstance, findProcess, type ProcessInstance } from './instances';
import type { OxelEngineStateModel } from './oxel-engine-state';

/**
 * True while a process still belongs to the work under way: level by level it hangs on its parent's current activity
 * or runs beside its parent. The events of a process that was left don't count any more, although its record stays.
 */
export function isAttachedProcess(state: OxelEngineStateModel, guid: string): boolean {
  const seen = new Set<string>();
  let process = findProcess(state.instances, guid);
  while (process && !seen.has(process.guid)) {
    if (process.guid === state.currentProcess || process.guid === state.currentOverlayProcess) return true;
    seen.add(process.guid);
    const parent = findParentInstance(state.instances, process);
    process = parent && hangsOn(state, parent, process.guid) ? parent : null;
  }
  return false;
}

function hangsOn(state: OxelEngineStateModel, parent: ProcessInstance, guid: string): boolean {
  return (
    findCurrentActivity(state.instances, parent)?.calledInstance === guid ||
    Object.values(parent.parallelProcessesMap).includes(guid)
  );
}
