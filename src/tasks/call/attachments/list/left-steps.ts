import { createSelector } from '@ngxs/store';
import { selectActivityIndexes, selectUserActivityList } from '../../../../state/oxel/activity.selectors';
import { BpmnElementType } from '../../../../state/oxel/definitions/bpmn-element-type';
import {
  findActivity,
  type Instances,
  InstanceState,
  type ProcessInstance,
} from '../../../../state/oxel/instances';
import { walkUp } from '../../../../state/oxel/process-chain';

const sideLines: readonly string[] = [BpmnElementType.ParallelProcess, BpmnElementType.EventSubProcess];

/** The step that the technician looks at. */
export const selectShownStep = createSelector(
  [selectUserActivityList(), selectActivityIndexes()],
  (steps, { currentIndex }) => steps[currentIndex]?.guid,
);

/** Whether the technician may never come back to finish a step: it is done, stands beside his work, or its call is gone. */
export function mayStayUnfinished(instances: Instances, step = ''): boolean {
  const isUnderWay = findActivity(instances, step)?.state === InstanceState.ACTIVE;
  const isLeft = ({ $type, state }: ProcessInstance) =>
    sideLines.includes($type) || state === InstanceState.REMOVED;
  return !isUnderWay || walkUp(instances, step).some(isLeft);
}
