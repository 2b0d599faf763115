import { findCurrentActivity } from '../../../state/oxel/current-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { findRootElement } from '../../../state/oxel/definitions/find-definition';
import {
  type ActivityInstance,
  findProcess,
  InstanceState,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { findCancelEvent } from '../../definitions/cancel-event';
import { isBehindEvent } from '../../paths/behind-event';
import { buildActivityPath } from '../../paths/build-activity-path';
import { deleteInstances, patchInstances, putInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';
import { dropSteps } from './drop-steps';

/**
 * Settles which step a continued process takes next: the one behind an element when it is given, else the current one
 * again, or the one after it when that is done.
 */
export function recomputeActivitiesOperator(run: EngineRun, guid: string, behindElement: string): EngineRun {
  const process = findProcess(run.state.instances, guid);
  if (!process) throw new Error('process to compute activities for was not found');
  if (behindElement) return goOnBehind(run, process, behindElement);

  const activity = findCurrentActivity(run.state.instances, process);
  const called = findProcess(run.state.instances, activity?.calledInstance);
  const isUnderWay = called?.state === InstanceState.ACTIVE;
  // A message may have taken it along meanwhile.
  const isItsOwn = called?.parentGuid === guid;
  if (!activity || (isUnderWay && isItsOwn)) return run;
  return isDone(activity) && !isUnderWay
    ? moveBehind(run, process, activity)
    : takeAgain(run, process, activity);
}

/**
 * Drops everything that was planned, together with the step that was interrupted. Records stay active: the way behind
 * an event may lead back to the same call.
 */
function goOnBehind(run: EngineRun, process: ProcessInstance, elementId: string): EngineRun {
  const { rootElements } = run.state.definitions;
  const [, ...path] = buildActivityPath(rootElements, process, elementId);
  const dropped = [...process.pendingActivityGuids, process.currentActivity ?? ''];
  return patchInstances(putInstances(deleteInstances(run, ...dropped), ...path), {
    guid: process.guid,
    latestEvent: elementId,
    interrupted: interruptedSteps(run, process, elementId),
    completedActivityGuids: [],
    currentActivity: null,
    currentIndex: 0,
    pendingActivityGuids: path.map((activity) => activity.guid),
  });
}

/** A hint that goes by itself has interrupted another step before. What the user cancels is over. */
function interruptedSteps(
  { state }: EngineRun,
  process: ProcessInstance,
  eventId: string,
): ProcessInstance['interrupted'] {
  const { flowElements: elements = {} } = findRootElement(state.definitions.rootElements, process.id) ?? {};
  const before = isBehindEvent(state.instances, process, elements) ? process.interrupted : {};
  const activity = findCurrentActivity(state.instances, process);
  if (activity?.state !== InstanceState.ACTIVE) return before;
  if (findCancelEvent(elements, activity.id)?.id === eventId) return before;
  return { ...before, [activity.id]: activity.calledInstance ?? activity.guid };
}

function isDone(activity: ActivityInstance): boolean {
  return activity.state === InstanceState.COMPLETED || activity.$type === BpmnElementType.CallActivity;
}

function moveBehind(run: EngineRun, process: ProcessInstance, activity: ActivityInstance): EngineRun {
  const { guid, completedActivityGuids: completed } = process;
  const called = findProcess(run.state.instances, activity.calledInstance);
  if (called?.state === InstanceState.REMOVED) {
    const currentIndex = Math.max(process.currentIndex - 1, 0);
    return patchInstances(dropSteps(run, process, [activity.guid]), {
      guid,
      currentActivity: null,
      currentIndex,
    });
  }
  return patchInstances(
    run,
    {
      guid,
      currentActivity: null,
      completedActivityGuids: [...new Set([...completed, activity.guid])],
    },
    { guid: activity.guid, state: InstanceState.COMPLETED, endTimestamp: activity.endTimestamp ?? run.now },
  );
}

function takeAgain(run: EngineRun, process: ProcessInstance, activity: ActivityInstance): EngineRun {
  return patchInstances(run, {
    guid: process.guid,
    currentActivity: null,
    pendingActivityGuids: [activity.guid, ...process.pendingActivityGuids],
  });
}
