import { createSelector } from '@ngxs/store';
import { selectActivityIndexes, selectUserActivityList } from '../../../../state/oxel/activity.selectors';
import { BpmnElementType } from '../../../../state/oxel/definitions/bpmn-element-type';
import { findActivity, type Instances, InstanceState } from '../../../../state/oxel/instances';
import { walkUp } from '../../../../state/oxel/process-chain';

const sideLines: readonly string[] = [BpmnElementType.ParallelProcess, BpmnElementType.EventSubProcess];

/** The step that the technician looks at. */
export const selectShownStep = createSelector(
  [selectUserActivityList(), selectActivityIndexes()],
  (steps, { currentIndex }) => steps[currentIndex]?.guid,
);

/** Whether the technician need not come back to finish a step: it is done, or stands beside his work. */
export function mayStayUnfinished(instances: Instances, step = ''): boolean {
  const isUnderWay = findActivity(instances, step)?.state === InstanceState.ACTIVE;
  return !isUnderWay || walkUp(instances, step).some(({ $type }) => sideLines.includes($type));
}
