import { createSelector } from '@ngxs/store';
import { type ActivityRef, toActivityRef } from './activity-ref';
import { isActivityReadOnly, isContentLocked, toActivityView } from './activity-view';
import { isAttachedProcess } from './attached-process';
import { findActivities, findCurrentActivity, findCurrentProcess } from './current-process';
import { BpmnElementType } from './definitions/bpmn-element-type';
import { isUserActivity } from './definitions/element-kinds';
import { findElementDefinition, findFlowElement, findRootElement } from './definitions/find-definition';
import type { FlowElement, ProcessDefinition } from './definitions/workflow-definitions';
import {
  type ActivityInstance,
  begunSteps,
  findProcess,
  type Instances,
  InstanceState,
  processesIn,
  type ProcessInstance,
} from './instances';
import {
  selectCurrentNonParallelProcess,
  selectCurrentProcess,
  selectInstance,
  selectInstances,
  selectOxelState,
  selectRootElements,
} from './oxel.selectors';
import { walkUp } from './process-chain';
import { isBeside, underWayIn } from './work-levels';

/** An activity together with everything that the workflow says of its element. */
export type CurrentActivity = ActivityInstance & FlowElement;

/** What the user sees of a process's steps. */
export interface ActivityIndexes {
  /** How many steps are completed. */
  readonly activeIndex: number;
  /** The step that the user looks at. */
  readonly currentIndex: number;
}

/** A new record only when something in it changed. */
export function selectCurrentActivity(followParallel = true) {
  const selectProcess = followParallel ? selectCurrentProcess() : selectCurrentNonParallelProcess();
  const selectActivity = createSelector([selectInstances, selectProcess], (instances, process) =>
    findCurrentActivity(instances, process),
  );
  const selectDefinition = createSelector([selectRootElements, selectProcess], (rootElements, process) =>
    findRootElement(rootElements, process?.id),
  );
  return createSelector([selectActivity, selectDefinition], (...parts) => withDefinition(...parts));
}

/** The operation that the work at hand waits for. */
export const selectCurrentServiceTask = createSelector([selectCurrentActivity()], (activity) =>
  activity?.$type === BpmnElementType.ServiceTask ? activity : null,
);

/** The operations that wait to be run, whatever the page shows. */
export const selectOperations = createSelector([selectOxelState], (state) => {
  const { instances, definitions } = state;
  return processesIn(instances)
    .filter(({ guid, readOnly }) => !readOnly && isAttachedProcess(state, guid))
    .map((process) => {
      const definition = findRootElement(definitions.rootElements, process.id);
      return withDefinition(findCurrentActivity(instances, process), definition);
    })
    .filter((activity) => activity !== null)
    .filter(({ $type, state }) => $type === BpmnElementType.ServiceTask && state === InstanceState.ACTIVE);
});

function withDefinition(
  activity: ActivityInstance | null,
  definition: ProcessDefinition | null,
): CurrentActivity | null {
  return activity && definition && { ...activity, ...findFlowElement(definition, activity.id) };
}

/** What a screen shows of its activity; a new record only when something in it changed. */
export function selectActivityView(guid: string, parentGuid?: string | null) {
  const selectParent = createSelector([selectInstances], (instances) => findProcess(instances, parentGuid));
  return createSelector(
    [
      createSelector([selectInstance(guid), selectRootElements], (instance, rootElements) =>
        instance ? findElementDefinition(rootElements, instance.id) : null,
      ),
      createSelector([selectParent], (parent) => isActivityReadOnly(parent, guid)),
      createSelector([selectInstance(guid)], (instance) => instance?.state),
      createSelector([selectParent], (parent) => isContentLocked(parent, guid)),
    ],
    (...parts) => toActivityView(...parts),
  );
}

/**
 * The output that the texts and conditions of a process read: the last one of the line of work that it belongs to,
 * whichever is at hand. Without a guid that of the work at hand.
 */
export function selectTaskOutputFor(processGuid?: string | null) {
  return createSelector([selectInstances, selectOxelState], (instances, state) => {
    const line = walkUp(instances, processGuid).findLast(isBeside)?.guid ?? state.currentProcess;
    const process = processGuid ? underWayIn(instances, line).at(-1) : findCurrentProcess(state);
    return process?.lastTaskOutput ?? null;
  });
}

export function selectCompletedActivities(guid?: string | null) {
  return createSelector([selectInstances, selectCurrentProcess(guid)], (instances, process) =>
    findActivities(instances, process?.completedActivityGuids ?? []),
  );
}

/** The newest screen or called process among the steps begun. */
export function selectLastUserActivity(guid?: string | null) {
  return createSelector([selectInstances, selectCurrentProcess(guid)], (instances, process) => {
    const newest = findActivities(instances, process ? begunSteps(process) : []).findLast(isUserActivity);
    return newest ? toActivityRef(newest) : null;
  });
}

/** The steps that a user sees of a process, in their order. */
export function selectUserActivityList(guid?: string | null) {
  return createSelector([selectInstances, selectCurrentProcess(guid)], (instances, process): ActivityRef[] =>
    process ? findActivities(instances, stepsOf(process)).filter(isUserActivity).map(toActivityRef) : [],
  );
}

export function selectActivityIndexes(guid?: string | null) {
  return createSelector([selectInstances, selectCurrentProcess(guid)], (instances, process) =>
    activityIndexes(instances, process),
  );
}

function activityIndexes(instances: Instances, process: ProcessInstance | null): ActivityIndexes {
  const completed = findActivities(instances, process?.completedActivityGuids ?? []);
  const activeIndex = completed.filter(isUserActivity).length;
  return { activeIndex, currentIndex: process?.currentIndex ?? activeIndex - 1 };
}

function stepsOf(process: ProcessInstance): string[] {
  // A finished activity stays current until the next one starts.
  return [...new Set([...begunSteps(process), ...process.pendingActivityGuids])];
}
