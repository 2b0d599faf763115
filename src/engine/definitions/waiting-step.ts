import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { waitsForEvent } from '../../state/oxel/definitions/element-kinds';
import type { ActivityInstance } from '../../state/oxel/instances';
import { toTaskName } from './task-name';

/** A step that someone or something outside has to lead on. Operations go on by themselves, but for one that asks. */
export function isWaitingStep({ $type, impl }: ActivityInstance): boolean {
  if ($type === BpmnElementType.ServiceTask) return toTaskName(impl) === 'global-overlay';
  return $type === BpmnElementType.UserTask || waitsForEvent({ $type });
}
