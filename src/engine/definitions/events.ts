import {
  BpmnElementType,
  type EventDefinitionType,
  eventDefinitionTypes,
} from '../../state/oxel/definitions/bpmn-element-type';
import type { EventDefinition, FlowElement } from '../../state/oxel/definitions/workflow-definitions';

/** A start event with the kind of event that fires it; an empty kind is the plain start of a process. */
export type StartElement = FlowElement & { readonly definitionType: EventDefinitionType | '' };

export function isEventDefinition(
  definition: EventDefinition,
): definition is EventDefinition & { $type: EventDefinitionType } {
  return eventDefinitionTypes.some((type) => type === definition.$type);
}

export function hasEventDefinitions(element: FlowElement): boolean {
  return Array.isArray(element.eventDefinitions) && element.eventDefinitions.length > 0;
}

/** The definition that counts: the first one of a kind that the engine knows. */
export function getEventDefinition(element: FlowElement) {
  return element.eventDefinitions?.find(isEventDefinition) ?? null;
}

export function getEventDefinitionType(element: FlowElement): EventDefinitionType | null {
  return getEventDefinition(element)?.$type ?? null;
}

export function isSignalStartEvent(element: FlowElement): boolean {
  return (
    element.$type === BpmnElementType.StartEvent &&
    getEventDefinitionType(element) === BpmnElementType.SignalEvent
  );
}

export function toStartElement(element: FlowElement): StartElement {
  return { ...element, definitionType: getEventDefinitionType(element) ?? '' };
}

export function hasDefinitionType(start: StartElement | null | undefined): start is StartElement {
  return start != null && start.definitionType !== '';
}

export function isMessageStartEvent(start: StartElement | null | undefined): boolean {
  return start?.definitionType === BpmnElementType.MessageEvent;
}
