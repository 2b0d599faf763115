import type { InstancePatch, ProcessInstance } from '../../../state/oxel/instances';
import { linesAt } from '../../../state/oxel/process-chain';

/** Gives the page at a process to a line of work beside it or, without one, to its own. What had it is covered. */
export function bringInFront(process: ProcessInstance, line = ''): InstancePatch {
  return inOrder(process, [...others(process, line), line]);
}

/** Takes the page from a line that has ended. What it had covered comes back. */
export function giveBack(process: ProcessInstance, line = ''): InstancePatch {
  return inOrder(process, others(process, line));
}

/** Closes all that has the page in place of a process or comes back to it, such as what the technician turns away from. */
export function putOthersAway(guid: string): InstancePatch {
  return { guid, activeParallelProcess: '', coveredProcesses: undefined };
}

/** For a process that goes on while the technician stays where he is. */
export function asItWas({ guid, activeParallelProcess, coveredProcesses }: ProcessInstance): InstancePatch {
  return { guid, activeParallelProcess, coveredProcesses };
}

function others(process: ProcessInstance, line: string): string[] {
  return linesAt(process).filter((other) => other !== line);
}

function inOrder({ guid }: ProcessInstance, lines: readonly string[]): InstancePatch {
  // An empty list would be another one each time, and all instances be copied for a change that is none.
  const coveredProcesses = lines.length > 1 ? lines.slice(0, -1) : undefined;
  return { guid, activeParallelProcess: lines.at(-1) ?? '', coveredProcesses };
}
