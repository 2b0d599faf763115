import { type ActivityInstance, InstanceState, notStartedGuid } from '../instances';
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

/** The steps that a user sees: screens and the processes that hold them. What was called before a login is gone. */
export function isUserActivity(step: ActivityInstance | null | undefined): boolean {
  if (step?.$type !== BpmnElementType.CallActivity) return step?.$type === BpmnElementType.UserTask;
  const isGone = step.state === InstanceState.COMPLETED && step.calledInstance === notStartedGuid;
  return !step.isUnseen && !isGone;
}
