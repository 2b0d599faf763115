import { createUuid } from '../../core/utility/values/uuid';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement, FlowElements } from '../../state/oxel/definitions/workflow-definitions';
import { type ActivityInstance, InstanceState, notStartedGuid } from '../../state/oxel/instances';
import { OxelEngineError, OxelEngineErrorText } from '../operators/run/oxel-engine-error';
import { findPath } from './find-path';

/**
 * Lays out the steps from an element to the farthest end event as new activities of a process. With an element to
 * stop at, they are the steps before it, already done.
 */
export function buildActivityPath(
  elements: FlowElements,
  processGuid: string,
  startId: string,
  stopId?: string,
): ActivityInstance[] {
  const state = stopId ? InstanceState.COMPLETED : InstanceState.INITIALIZED;
  const path = findPath(elements, startId, stopId);
  if (!path) throw new OxelEngineError(OxelEngineErrorText.Path_NoEnd, startId);
  return path
    .slice(0, -1)
    .map((id) => elements[id])
    .filter((element) => element.$type !== BpmnElementType.StartEvent)
    .map((element) => toActivity(element, processGuid, state));
}

function toActivity(element: FlowElement, parentGuid: string, state: InstanceState): ActivityInstance {
  const { id, $type } = element;
  return { guid: createUuid(), parentGuid, id, $type, state, ...whatItRuns(element) };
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
