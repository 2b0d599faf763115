import { isDefined } from '../../core/utility/values/type-tests';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { entityOfProcess } from '../../state/oxel/entity-of-process';
import type { ContextEntity, ProcessInstance } from '../../state/oxel/instances';
import type { RecordName } from '../../storage/drafts/drafts';

/** A call names the others of these by itself. */
export const typesOfWork: readonly string[] = ['Engineer', 'Driver', 'TourData', 'Task', 'Customer'];

/**
 * What is typed in a step belongs to the innermost: a call stays the same on another tour, but what was typed of a tour says
 * nothing of the next one. What was typed for a device of a call belongs to that call, too, and says nothing of the next one
 * for the same device.
 *
 * @param processes those around the step, the outermost first
 */
export function recordsOfStep(
  processes: readonly ProcessInstance[],
  rootElements: RootElements,
): readonly RecordName[] {
  const records = processes
    .map((process) => recordOfProcess(process, rootElements))
    .filter((record) => record !== null);
  const call = records.findLast(({ entityName }) => entityName === 'Task');
  return [...new Set([records.at(-1), call])].flatMap((record): RecordName[] =>
    isDefined(record?.entityId) ? [[record.entityName, record.entityId]] : [],
  );
}

/**
 * The rounds of loops that tell the runs of a step apart. A device is the same one in whichever round it was chosen: only the
 * rounds inside of that count, such as one for each of its parts.
 */
export function roundsOfStep(
  processes: readonly ProcessInstance[],
  rootElements: RootElements,
): readonly number[] {
  const [record] = recordsOfStep(processes, rootElements);
  const isIt = (other: ContextEntity | null) =>
    other !== null && String([other.entityName, other.entityId]) === String(record);
  const first = processes.findIndex((process) => isIt(entityOfProcess(process, rootElements)));
  const isChosenThere = processes[first]?.chosen?.some(isIt);
  const inside = processes.slice(isChosenThere ? first + 1 : Math.max(first, 0));
  return inside.flatMap(({ loopCounter }) => loopCounter ?? []);
}

/**
 * Where no process stands for the call, its steps are about the one chosen in the tour or for the customer; what comes behind
 * a tour is about that.
 */
function recordOfProcess(process: ProcessInstance, rootElements: RootElements): ContextEntity | null {
  const own = entityOfProcess(process, rootElements);
  if (own && !['Engineer', 'TourData', 'Customer'].includes(own.entityName)) return own;
  const chosen = (type: string) => process.chosen?.find(({ entityName }) => entityName === type);
  const around = own?.entityName === 'Engineer' ? null : own;
  return chosen('Task') ?? around ?? chosen('TourData') ?? null;
}
