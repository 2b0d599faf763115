import { type Instances, InstanceState, type ProcessInstance } from './instances';
import type { OxelEngineStateModel } from './oxel-engine-state';
import { calledBy, walkUp } from './process-chain';
import { isBeside } from './work-levels';

/**
 * True while a process still belongs to the work under way: level by level it hangs on its parent's current activity
 * or runs beside its parent. The events of a process that was left don't count any more, although its record stays.
 */
export function isAttachedProcess(state: OxelEngineStateModel, guid: string): boolean {
  const { instances, currentProcess, currentOverlayProcess } = state;
  const path = walkUp(instances, guid);
  const line = path.findLastIndex((process) =>
    [currentProcess, currentOverlayProcess].includes(process.guid),
  );
  const top = Math.max(line, callBeneath(path));
  return top >= 0 && path.slice(top + 1).every((process, at) => hangsOn(instances, path[top + at], process));
}

/**
 * The call that a line of work runs beside. That goes on wherever the technician is, such as up to the end of a break; a
 * call that he has opened in it was left with it.
 */
function callBeneath(path: readonly ProcessInstance[]): number {
  const call = path.findLastIndex(({ impl }) => impl === 'call-process');
  return isBeside(path[call + 1]) && path[call]?.state !== InstanceState.REMOVED ? call : -1;
}

function hangsOn(instances: Instances, parent: ProcessInstance, { guid }: ProcessInstance): boolean {
  return calledBy(instances, parent)?.guid === guid || runsBeside(parent, guid);
}

/** Its parent doesn't name what a message has started. */
export function runsBeside({ parallelProcessesMap }: ProcessInstance, guid: string | undefined): boolean {
  return Object.values(parallelProcessesMap).some((beside) => beside === guid);
}
