import { BpmnElementType } from './bpmn-element-type';

/** What the tests below look at: an element of a document, a root element or an instance. */
interface Typed {
  readonly $type: string;
}

interface EventTriggered extends Typed {
  readonly triggeredByEvent?: boolean;
}

export function isProcess(element: Typed): boolean {
  return element.$type === BpmnElementType.Process;
}

export function isSubProcess(element: Typed): boolean {
  return element.$type === BpmnElementType.SubProcess;
}

export function isEventSubProcess(element: EventTriggered): boolean {
  const canBeOne = isSubProcess(element) || element.$type === BpmnElementType.CallActivity;
  return canBeOne && element.triggeredByEvent === true;
}

/** Nobody can do anything at such a step. */
export function waitsForEvent(element: Typed): boolean {
  return (
    element.$type === BpmnElementType.IntermediateCatchEvent ||
    element.$type === BpmnElementType.EventBasedGateway
  );
}

/** The steps that a user sees: screens and the processes that hold them. */
export function isUserActivity(element: Typed | null | undefined): boolean {
  return element?.$type === BpmnElementType.UserTask || element?.$type === BpmnElementType.CallActivity;
}
