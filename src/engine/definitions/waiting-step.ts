import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { ActivityInstance } from '../../state/oxel/instances';
import { toTaskName } from './task-name';

/** A step that someone or something outside has to lead on. Operations go on by themselves, but for one that asks. */
export function isWaitingStep({ $type, impl }: ActivityInstance): boolean {
  if ($type === BpmnElementType.ServiceTask) return toTaskName(impl) === 'global-overlay';
  return $type === BpmnElementType.UserTask || waitsForEvent({ $type });
}

/** Nobody can do anything at such a step. */
export function waitsForEvent(step: { readonly $type: string } | null): boolean {
  return (
    step?.$type === BpmnElementType.IntermediateCatchEvent ||
    step?.$type === BpmnElementType.EventBasedGateway
  );
}
