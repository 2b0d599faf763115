import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type {
  FlowElement,
  ProcessDefinition,
  RootElements,
} from '../../state/oxel/definitions/workflow-definitions';
import { toTaskName } from '../definitions/task-name';
import { isUnseen, stepsOf } from './steps-ahead';

/** The step that has reported a call's present status: the call has come through it, and goes on behind it. */
export function getResumeElementForTaskStatus(
  rootElements: RootElements,
  { flowElements = {} }: ProcessDefinition,
  status: number,
): string | null {
  if (status <= EnumTaskStatus.task_status_fixed) return null;
  const hasReported = (step: FlowElement) =>
    operationsOf(rootElements, step).some((operation) => reports(operation, status));
  return Object.values(flowElements).find(hasReported)?.id ?? null;
}

/** A called process that only runs operations counts as one. */
function operationsOf(rootElements: RootElements, step: FlowElement): readonly FlowElement[] {
  return isUnseen(rootElements, step) ? stepsOf(rootElements, step.calledElement ?? '') : [step];
}

function reports({ $type, impl, configs }: FlowElement, status: number): boolean {
  if ($type !== BpmnElementType.ServiceTask) return false;
  const name = toTaskName(impl);
  if (name === 'set-load-status') return status === EnumTaskStatus.task_status_06_done;
  return name === 'set-call-state' && Number(configs?.['State']) === status;
}
