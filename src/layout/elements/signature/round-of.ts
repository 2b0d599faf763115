import { entityOfProcess } from '../../../state/oxel/entity-of-process';
import type { RootElements } from '../../../state/oxel/definitions/workflow-definitions';
import type { Instances } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';

/** A process on one of these is no round of a call. */
const aroundCalls = ['Engineer', 'TourData', 'Task'];

/**
 * Tells the rounds in which a step of a call comes again: by the record that a process inside the call works on, such as a
 * device, and by the number in a loop. It is the same one whenever the technician comes back to correct something, and empty
 * for a step that stands for the whole call.
 */
export function roundOf(instances: Instances, rootElements: RootElements, step = ''): string {
  const processes = walkUp(instances, step);
  const call = processes.findLastIndex(({ impl }) => impl === 'call-process');
  const records = processes
    .slice(call + 1)
    .flatMap((process) => entityOfProcess(process, rootElements) ?? [])
    .filter(({ entityName }) => !aroundCalls.includes(entityName))
    .map(({ entityId }) => entityId);
  const loops = processes.flatMap(({ loopCounter }) => loopCounter ?? []);
  const isFirst = loops.every((round) => round === 0);
  return [...records, ...(isFirst ? [] : loops.map((round) => round + 1))].join('-');
}
