import { BpmnElementType, type EventDefinitionType } from '../../state/oxel/definitions/bpmn-element-type';
import type {
  FlowElement,
  FlowElements,
  ProcessDefinition,
} from '../../state/oxel/definitions/workflow-definitions';
import { getEventDefinitionType } from './events';

/** The first start event of a kind; without a kind, the plain start of the process. */
export function findStartEvent(
  elements: FlowElements,
  definitionType: EventDefinitionType | null = null,
): FlowElement | null {
  const isWanted = (element: FlowElement) =>
    isStartEventWithOutgoing(element) && getEventDefinitionType(element) === definitionType;
  return Object.values(elements).find(isWanted) ?? null;
}

export function isStartEventWithOutgoing(element: FlowElement): boolean {
  return element.$type === BpmnElementType.StartEvent && Object.hasOwn(element, 'outgoing');
}

/** The ids of the elements that follow; an empty text stands for a flow that leads nowhere. */
export function getSuccessors(element: FlowElement, elements: FlowElements): string[] {
  return (element.outgoing ?? []).map((id) => {
    const next = Object.hasOwn(elements, id) ? elements[id] : undefined;
    const successor = next?.$type === BpmnElementType.SequenceFlow ? next.targetRef : next?.outgoing?.[0];
    return successor ?? '';
  });
}

export function getBoundaryEvents(elements: FlowElements, activityId: string): FlowElement[] {
  return Object.values(elements).filter(
    (element) => element.$type === BpmnElementType.BoundaryEvent && element.attachedToRef === activityId,
  );
}

export function hasLoopCharacteristics(definition: ProcessDefinition): boolean {
  return Object.hasOwn(definition, 'loopCharacteristics');
}
