import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findRootElement } from '../../state/oxel/definitions/find-definition';
import { isPage } from '../../state/oxel/definitions/is-page';
import type {
  FlowElement,
  FlowElements,
  RootElements,
} from '../../state/oxel/definitions/workflow-definitions';
import { toTaskName } from '../definitions/task-name';

/** The step that has reported a call's present status: the call has come through it, and goes on behind it. */
export function getResumeElementForTaskStatus(
  elements: FlowElements,
  status: number,
  rootElements: RootElements = {},
): string | null {
  if (status <= EnumTaskStatus.task_status_fixed) return null;
  const steps = Object.values(elements);
  const step =
    steps.find((element) => reports(element, status)) ??
    steps.find((element) => operationsOf(element, rootElements).some((called) => reports(called, status)));
  return step?.id ?? null;
}

/** Those of a called process that holds nothing else. */
function operationsOf(element: FlowElement, rootElements: RootElements): FlowElement[] {
  const isOperation = element.$type === BpmnElementType.CallActivity && !isPage(rootElements, element);
  return isOperation
    ? Object.values(findRootElement(rootElements, element.calledElement)?.flowElements ?? {})
    : [];
}

function reports({ $type, impl, configs }: FlowElement, status: number): boolean {
  if ($type !== BpmnElementType.ServiceTask) return false;
  const name = toTaskName(impl);
  if (name === 'set-load-status') return status === EnumTaskStatus.task_status_06_done;
  const state = configs?.['State'];
  return name === 'set-call-state' && state != null && state !== '' && Number(state) === status;
}
