import { findCurrentActivity } from '../../state/oxel/current-process';
import { findFlowElement, findRootElement } from '../../state/oxel/definitions/find-definition';
import { isEventSubProcess } from '../../state/oxel/definitions/element-kinds';
import type {
  FlowElement,
  ProcessDefinition,
  RootElements,
} from '../../state/oxel/definitions/workflow-definitions';
import type { Instances } from '../../state/oxel/instances';
import { walkUp } from '../../state/oxel/process-chain';
import { hasEventDefinitions } from '../definitions/events';
import { getBoundaryEvents, getSuccessors, isStartEventWithOutgoing } from '../definitions/flow-graph';

/**
 * What may still come behind the current step of a process and of those around it, or be begun from the menu. Inside of
 * another call nothing does: all that is about that one.
 */
export function stepsAhead(
  instances: Instances,
  rootElements: RootElements,
  processGuid: string,
): readonly FlowElement[] {
  const processes = walkUp(instances, processGuid);
  if (processes.some(({ impl }) => impl === 'call-process')) return [];
  return processes.flatMap((process) => {
    const definition = findRootElement(rootElements, process.id);
    const current = findFlowElement(definition, findCurrentActivity(instances, process)?.id);
    return definition ? withCalledSteps(rootElements, elementsBehind(definition, current)) : [];
  });
}

/** All steps of a process, with those of the processes that it calls or that its events start. */
export function stepsOf(rootElements: RootElements, processId: string): readonly FlowElement[] {
  const definition = findRootElement(rootElements, processId);
  return withCalledSteps(rootElements, Object.values(definition?.flowElements ?? {}));
}

/** These steps and all of the processes that they stand for. */
export function withCalledSteps(
  rootElements: RootElements,
  elements: readonly FlowElement[],
): readonly FlowElement[] {
  const steps = new Set(elements);
  // A set hands out what is added while it is walked, and a process may call itself.
  for (const step of steps) {
    const inside = findRootElement(rootElements, idOfProcessIn(step));
    for (const element of Object.values(inside?.flowElements ?? {})) steps.add(element);
  }
  return [...steps];
}

/** Another call has a process of its own: what is done there says nothing of this one. */
function idOfProcessIn(step: FlowElement): string | null | undefined {
  if (isEventSubProcess(step)) return step.id;
  return step.impl === 'call-process' ? null : step.calledElement;
}

function elementsBehind(definition: ProcessDefinition, current: FlowElement | null): readonly FlowElement[] {
  const elements = definition.flowElements ?? {};
  const next = (element: FlowElement) => [
    ...getSuccessors(element, elements).flatMap((id) => findFlowElement(definition, id) ?? []),
    ...getBoundaryEvents(elements, element.id),
  ];
  const inMenu = Object.values(elements).filter(
    (element) =>
      isEventSubProcess(element) || (isStartEventWithOutgoing(element) && hasEventDefinitions(element)),
  );
  const behind = new Set([...inMenu, ...(current ? next(current) : [])]);
  for (const element of behind) for (const successor of next(element)) behind.add(successor);
  return [...behind];
}
