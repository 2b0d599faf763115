import { findActivities } from '../../state/oxel/current-process';
import { isUserActivity } from '../../state/oxel/definitions/element-kinds';
import type { FlowElements } from '../../state/oxel/definitions/workflow-definitions';
import type { Instances, ProcessInstance } from '../../state/oxel/instances';
import { findPath } from './find-path';

/** True from the moment when an event leads a process away from its usual way until a step there is finished again. */
export function isBehindEvent(
  instances: Instances,
  { latestEvent, triggerEventId, completedActivityGuids }: ProcessInstance,
  elements: FlowElements,
): boolean {
  if (!latestEvent) return false;
  const since = findActivities(instances, completedActivityGuids).filter(isUserActivity);
  return !since.some(({ id }) => findPath(elements, triggerEventId, id));
}
