import { createSelector, type TypedSelector } from '@ngxs/store';
import { type ActivityRef, toActivityRef } from './activity-ref';
import { isActivityReadOnly, isContentLocked, toActivityView } from './activity-view';
import { isAttachedProcess } from './attached-process';
import { findActivities, findCurrentActivity, findCurrentProcess } from './current-process';
import { BpmnElementType } from './definitions/bpmn-element-type';
import { isUserActivity } from './definitions/element-kinds';
import { findElementDefinition, findFlowElement, findRootElement } from './definitions/find-definition';
import type { FlowElement } from './definitions/workflow-definitions';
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
import { isOnlyLookedAt, isWaiting, walkDown, walkUp } from './process-chain';
import { isBeside } from './work-levels';

/** An activity together with everything that the workflow says of its element. */
export type CurrentActivity = ActivityInstance & FlowElement;

/** What the user sees of a process's steps. */
export interface ActivityIndexes {
  /** How many steps are completed. */
  readonly activeIndex: number;
  /** The step that the user looks at. */
  readonly currentIndex: number;
}

export function selectCurrentActivity(followParallel = true) {
  return selectActivityOf(followParallel ? selectCurrentProcess() : selectCurrentNonParallelProcess());
}

/** The operation that the work at hand waits for. */
export const selectCurrentServiceTask = selectServiceTaskOf(selectCurrentActivity());

/** What a message has started has operations of its own, beside those of the day. */
export const selectOperationOfMessage = selectOperationOf('currentOverlayProcess');

/** The operations that wait to be run, whatever is at hand. */
export const selectOperations = [
  selectOperationOf('currentProcess'),
  selectOperationOfMessage,
  selectOperationBeside(),
];

/** Behind an event, such as the time of a reminder, they run without taking the page. */
function selectOperationBeside() {
  const selectProcess = createSelector([selectInstances, selectOxelState], (instances, state) => {
    const lines = processesIn(instances)
      .filter((line) => isBeside(line) && isWaiting(instances, line.guid))
      .filter(({ guid }) => isAttachedProcess(state, guid) && !isOnlyLookedAt(instances, guid));
    const processes = lines.flatMap(({ guid }) => walkDown(instances, guid).slice(-1));
    return processes.find((process) => isOperation(findCurrentActivity(instances, process))) ?? null;
  });
  return selectServiceTaskOf(selectActivityOf(selectProcess));
}

function isOperation(activity: ActivityInstance | null): boolean {
  return activity?.$type === BpmnElementType.ServiceTask && activity.state === InstanceState.ACTIVE;
}

function selectOperationOf(line: 'currentProcess' | 'currentOverlayProcess') {
  const selectProcess = createSelector(
    [selectInstances, selectOxelState],
    (instances, { [line]: currentProcess }) => findCurrentProcess({ instances, currentProcess }),
  );
  return selectServiceTaskOf(selectActivityOf(selectProcess));
}

/** The current activity of the process that a selector gives; a new record only when something in it changed. */
function selectActivityOf(selectProcess: TypedSelector<ProcessInstance | null>) {
  const selectActivity = createSelector([selectInstances, selectProcess], (instances, process) =>
    findCurrentActivity(instances, process),
  );
  const selectDefinition = createSelector([selectRootElements, selectProcess], (rootElements, process) =>
    findRootElement(rootElements, process?.id),
  );
  return createSelector(
    [selectActivity, selectDefinition],
    (activity, definition): CurrentActivity | null =>
      activity && definition && { ...activity, ...findFlowElement(definition, activity.id) },
  );
}

function selectServiceTaskOf(selectActivity: TypedSelector<CurrentActivity | null>) {
  return createSelector([selectActivity], (activity) =>
    activity?.$type === BpmnElementType.ServiceTask ? activity : null,
  );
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
    const { currentProcess, currentOverlayProcess } = state;
    const isOfMessage = walkUp(instances, processGuid).some(({ guid }) => guid === currentOverlayProcess);
    const line = isOfMessage ? currentOverlayProcess : currentProcess;
    const process = findCurrentProcess(processGuid ? { instances, currentProcess: line } : state);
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
