import { createUuid } from '../../core/utility/values/uuid';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findRootElement } from '../../state/oxel/definitions/find-definition';
import type { FlowElement, RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  type ActivityInstance,
  InstanceState,
  notStartedGuid,
  type ProcessInstance,
} from '../../state/oxel/instances';
import { OxelEngineError, OxelEngineErrorText } from '../operators/run/oxel-engine-error';
import { findPath } from './find-path';
import { isUnseen } from './steps-ahead';

/**
 * Lays out the steps from an element to the farthest end event as new activities of a process. With an element to
 * stop at, they are the steps before it, already done.
 */
export function buildActivityPath(
  rootElements: RootElements,
  { id, guid }: Pick<ProcessInstance, 'id' | 'guid'>,
  startId: string,
  stopId?: string,
): ActivityInstance[] {
  const state = stopId ? InstanceState.COMPLETED : InstanceState.INITIALIZED;
  const elements = findRootElement(rootElements, id)?.flowElements ?? {};
  const path = findPath(elements, startId, stopId);
  if (!path) throw new OxelEngineError(OxelEngineErrorText.Path_NoEnd, startId);
  return path
    .slice(0, -1)
    .map((id) => elements[id])
    .filter((element) => element.$type !== BpmnElementType.StartEvent)
    .map((element) => ({
      guid: createUuid(),
      parentGuid: guid,
      id: element.id,
      $type: element.$type,
      state,
      ...whatItRuns(element),
      ...(isUnseen(rootElements, element) && { isUnseen: true }),
    }));
}

function whatItRuns({ $type, impl, calledElement }: FlowElement): Partial<ActivityInstance> {
  if ($type === BpmnElementType.CallActivity) {
    return { impl, calledElement, calledInstance: notStartedGuid };
  }
  return typesWithImpl.has($type) ? { impl } : {};
}

const typesWithImpl: ReadonlySet<string> = new Set([
  BpmnElementType.UserTask,
  BpmnElementType.ServiceTask,
  BpmnElementType.SubProcess,
  BpmnElementType.Process,
]);
