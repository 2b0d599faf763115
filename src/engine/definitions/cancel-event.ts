import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement, FlowElements } from '../../state/oxel/definitions/workflow-definitions';
import { getEventDefinitionType } from './events';
import { getBoundaryEvents } from './flow-graph';

/** The event that lets the user leave a called process; older documents mark it by its `impl` alone. */
export function findCancelEvent(elements: FlowElements, activityId: string): FlowElement | null {
  const events = getBoundaryEvents(elements, activityId);
  const defined = events.find((event) => getEventDefinitionType(event) === BpmnElementType.CancelEvent);
  return defined ?? events.find((event) => event.impl === 'CancelEvent') ?? null;
}
