import { BpmnElementType } from './definitions/bpmn-element-type';
import type { ActivityInstance } from './instances';

/** A short reference to a step, as the process stepper, the side menu and process screens hold it. */
export interface ActivityRef {
  /** Of a call activity: the process that it started. */
  readonly guid: string;
  readonly impl?: string;
  readonly $type: string;
  readonly parentGuid: string;
  readonly id: string;
}

export function toActivityRef(activity: ActivityInstance): ActivityRef {
  const { impl, $type, parentGuid, id, guid, calledInstance } = activity;
  const shown = $type === BpmnElementType.CallActivity ? calledInstance : guid;
  return { guid: shown ?? guid, impl, $type, parentGuid, id };
}
