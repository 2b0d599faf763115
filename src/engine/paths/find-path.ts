import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElements } from '../../state/oxel/definitions/workflow-definitions';
import { getSuccessors } from '../definitions/flow-graph';
import { OxelEngineError, OxelEngineErrorText } from '../operators/run/oxel-engine-error';

/**
 * The ids of the elements from one to another by the shortest way; without a target, to the end event that is the
 * farthest of all by its own shortest way. Empty when the start is itself a target, null when no way leads to one.
 */
export function findPath(elements: FlowElements, startId: string, targetId?: string): string[] | null {
  const targets = targetId ? [targetId] : idsOfEndEvents(elements);
  if (targets.includes(startId)) return [];

  const steps = searchFrom(elements, startId);
  const end = farthest(targets, steps);
  return end === null ? null : wayTo(end, steps);
}

/** How an element was first reached. */
interface Step {
  readonly distance: number;
  readonly predecessor: string | null;
}

function idsOfEndEvents(elements: FlowElements): string[] {
  return Object.keys(elements).filter((id) => elements[id].$type === BpmnElementType.EndEvent);
}

function searchFrom(elements: FlowElements, startId: string): ReadonlyMap<string, Step> {
  if (!Object.hasOwn(elements, startId)) throw new Error(`there is no element "${startId}" to go on at`);
  const steps = new Map<string, Step>([[startId, { distance: 0, predecessor: null }]]);
  // A map hands out what is added while it is walked, in the order of adding: breadth first.
  for (const [id, { distance }] of steps) {
    for (const successor of getSuccessors(elements[id], elements)) {
      if (!Object.hasOwn(elements, successor))
        throw new OxelEngineError(OxelEngineErrorText.Path_NoElement, id, successor);
      if (!steps.has(successor)) steps.set(successor, { distance: distance + 1, predecessor: id });
    }
  }
  return steps;
}

/** The first of the farthest; a target that the search didn't reach doesn't count. */
function farthest(targets: readonly string[], steps: ReadonlyMap<string, Step>): string | null {
  let found: string | null = null;
  let greatest = 0;
  for (const target of targets) {
    const distance = steps.get(target)?.distance ?? 0;
    if (distance <= greatest) continue;
    found = target;
    greatest = distance;
  }
  return found;
}

function wayTo(end: string, steps: ReadonlyMap<string, Step>): string[] {
  const way: string[] = [];
  for (let id: string | null = end; id !== null; id = steps.get(id)?.predecessor ?? null) way.push(id);
  return way.reverse();
}
