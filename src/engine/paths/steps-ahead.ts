import { findCurrentActivity } from '../../state/oxel/current-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findFlowElement, findRootElement } from '../../state/oxel/definitions/find-definition';
import { isEventSubProcess } from '../../state/oxel/definitions/element-kinds';
import type { FlowElement, RootElements } from '../../state/oxel/definitions/workflow-definitions';
import type { Instances } from '../../state/oxel/instances';
import { walkUp } from '../../state/oxel/process-chain';
import { getSuccessors } from '../definitions/flow-graph';
import { toTaskName } from '../definitions/task-name';
import { waysToCalls } from '../definitions/ways-to-calls';

/**
 * What comes behind the call that ends in a process, before he can turn to another one: all that is about the one that has
 * ended. Inside of another call nothing is, nor what he may open from the menu or leave alone.
 */
export function stepsRightBehind(
  instances: Instances,
  rootElements: RootElements,
  processGuid: string,
): readonly FlowElement[] {
  const processes = walkUp(instances, processGuid);
  const process = processes.at(-1);
  if (!process || processes.some(({ impl }) => impl === 'call-process')) return [];
  const definition = findRootElement(rootElements, process.id);
  const elements = definition?.flowElements ?? {};
  const next = (element: FlowElement | null) =>
    element ? getSuccessors(element, elements).flatMap((id) => findFlowElement(definition, id) ?? []) : [];
  const behind = new Set(next(findFlowElement(definition, findCurrentActivity(instances, process)?.id)));
  // A set hands out what is added while it is walked.
  for (const element of behind)
    if (!leadsToCall(element)) for (const successor of next(element)) behind.add(successor);
  return withCalledSteps(rootElements, [...behind]);
}

/** All steps of a process, with those of the processes that it calls or that its events start. */
export function stepsOf(rootElements: RootElements, processId: string): readonly FlowElement[] {
  const definition = findRootElement(rootElements, processId);
  return withCalledSteps(rootElements, Object.values(definition?.flowElements ?? {}));
}

/** A called process that only runs operations: it would be an empty page. */
export function isUnseen(rootElements: RootElements, { $type, calledElement = '' }: FlowElement): boolean {
  const isCall = $type === BpmnElementType.CallActivity;
  return isCall && !stepsOf(rootElements, calledElement).some(hasScreen);
}

/** The screens of another call aren't among the steps. */
function hasScreen({ $type, impl }: FlowElement): boolean {
  return $type === BpmnElementType.UserTask || impl === 'call-process';
}

/** These steps and all of the processes that they stand for. */
function withCalledSteps(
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

function leadsToCall({ impl }: FlowElement): boolean {
  return [...waysToCalls, 'call-process'].includes(toTaskName(impl));
}
