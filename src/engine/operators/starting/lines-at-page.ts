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
  return { guid, activeParallelProcess: '', coveredProcesses: [] };
}

/** For a process that goes on while the technician stays where he is. */
export function asItWas(process: ProcessInstance): InstancePatch {
  return inOrder(process, linesAt(process));
}

function others(process: ProcessInstance, line: string): string[] {
  return linesAt(process).filter((other) => other !== line);
}

function inOrder({ guid }: ProcessInstance, lines: readonly string[]): InstancePatch {
  return { guid, activeParallelProcess: lines.at(-1) ?? '', coveredProcesses: lines.slice(0, -1) };
}
