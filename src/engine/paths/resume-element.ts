import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement, FlowElements } from '../../state/oxel/definitions/workflow-definitions';
import { toTaskName } from '../definitions/task-name';

/** The element behind the step that reported a call's present status: a call under way goes on there. */
export function getResumeElementForTaskStatus(elements: FlowElements, status: number): string | null {
  if (status <= EnumTaskStatus.task_status_fixed) return null;
  const reporting = Object.values(elements).find((element) => reports(element, status));
  const next = elements[reporting?.outgoing?.[0] ?? ''];
  return next?.$type === BpmnElementType.SequenceFlow ? (next.targetRef ?? null) : null;
}

function reports({ $type, impl, configs }: FlowElement, status: number): boolean {
  if ($type !== BpmnElementType.ServiceTask) return false;
  const name = toTaskName(impl);
  if (name === 'set-load-status') return status === EnumTaskStatus.task_status_06_done;
  const state = configs?.['State'];
  return name === 'set-call-state' && state != null && state !== '' && Number(state) === status;
}
