import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement, FlowElements } from '../../state/oxel/definitions/workflow-definitions';
import { toTaskName } from '../definitions/task-name';

/** The step that has reported a call's present status: the call has come through it, and goes on behind it. */
export function getResumeElementForTaskStatus(elements: FlowElements, status: number): string | null {
  if (status <= EnumTaskStatus.task_status_fixed) return null;
  return Object.values(elements).find((element) => reports(element, status))?.id ?? null;
}

function reports({ $type, impl, configs }: FlowElement, status: number): boolean {
  if ($type !== BpmnElementType.ServiceTask) return false;
  const name = toTaskName(impl);
  if (name === 'set-load-status') return status === EnumTaskStatus.task_status_06_done;
  const state = configs?.['State'];
  return name === 'set-call-state' && state != null && state !== '' && Number(state) === status;
}
