import { findActivities } from '../../../state/oxel/current-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { isUserActivity } from '../../../state/oxel/definitions/element-kinds';
import { findFlowElement, findRootElement } from '../../../state/oxel/definitions/find-definition';
import type { FlowElement, ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import {
  type ActivityInstance,
  findActivity,
  findParentInstance,
  findProcess,
  InstanceState,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import type { ContinueProcessContext, StartProcessContext } from '../../../state/oxel/oxel-engine.actions';
import { isWaiting, walkDown, walkUp } from '../../../state/oxel/process-chain';
import { isCallListOutput } from '../../../state/oxel/task-output';
import { isBeside } from '../../../state/oxel/work-levels';
import { findCancelEvent } from '../../definitions/cancel-event';
import { getEventDefinitionType } from '../../definitions/events';
import { isWaitingStep } from '../../definitions/waiting-step';
import { forgetLoops } from '../leaving/drop-steps';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, type EngineStep, type StepOf, andThen } from '../run/engine-run';
import { OxelEngineError, OxelEngineErrorText } from '../run/oxel-engine-error';
import { asItWas, giveBack } from '../starting/lines-at-page';
import { setActiveOperator } from '../starting/set-active';
import { findInterrupted } from './find-interrupted';

/** Makes a step the current one and gives it its meaning; what only waits is left to the world outside. */
export function startActivityOperator(run: EngineRun, { guid }: StepOf<'start activity'>): EngineRun {
  const activity = findActivity(run.state.instances, guid);
  if (!activity) throw new OxelEngineError(OxelEngineErrorText.StartActivity_InstanceNotAvailable);
  const process = findParentInstance(run.state.instances, activity);
  if (!process) throw new OxelEngineError(OxelEngineErrorText.StartActivity_ParentProcessIsNotAvailable);

  const definition = findRootElement(run.state.definitions.rootElements, process.id);
  if (isUserActivity(activity)) checkPage(run, process, findFlowElement(definition, activity.id));
  const { instances } = run.state;
  // What has waited beside the work comes before whatever was opened there meanwhile.
  const line = walkUp(instances, process.guid).findLast(isBeside);
  const isDue = line && isUserActivity(activity) && isWaiting(instances, walkDown(instances, line.guid));
  const started = makeCurrent(isDue ? setActiveOperator(run, line.guid) : run, activity, process);
  switch (activity.$type) {
    case BpmnElementType.CallActivity: {
      const interrupted = findInterruptedCall(run, activity, process);
      if (interrupted) {
        const givenBack = patchInstances(started, giveBack(process));
        return andThen(givenBack, { do: 'continue process', ctx: interrupted });
      }
      const ctx = calledProcess(activity, process, definition);
      return andThen(forgetLoops(started, process, [guid]), { do: 'start process', ctx });
    }
    case BpmnElementType.ExclusiveGateway:
      return andThen(started, { do: 'choose branch', guid });
    case BpmnElementType.IntermediateThrowEvent: {
      const thrown = startedBySignal(findFlowElement(definition, activity.id), process);
      return andThen(started, ...thrown, { do: 'finish activity', guid });
    }
    default:
      return started;
  }
}

/** There is none before it to stay at, and the side menu leads on from there. */
function isFirstOfDay(
  { state }: EngineRun,
  { parentGuid, completedActivityGuids }: ProcessInstance,
): boolean {
  return !parentGuid && !findActivities(state.instances, completedActivityGuids).some(isUserActivity);
}

/** Nobody is led to an empty page: there is no way on from it, and none back. */
function checkPage(run: EngineRun, process: ProcessInstance, element: FlowElement | null): void {
  const reason = element && run.world.whyEmpty(element);
  if (!reason) return;
  if (!isFirstOfDay(run, process))
    throw new OxelEngineError(OxelEngineErrorText.StartActivity_EmptyPage, element.id, reason);
  run.world.tellMistake(`${element.id}: ${reason}`);
}

function makeCurrent(run: EngineRun, activity: ActivityInstance, process: ProcessInstance): EngineRun {
  const completed = findActivities(run.state.instances, process.completedActivityGuids);
  return patchInstances(
    run,
    {
      guid: process.guid,
      currentActivity: activity.guid,
      pendingActivityGuids: process.pendingActivityGuids.slice(1),
      currentIndex: isUserActivity(activity) ? completed.filter(isUserActivity).length : process.currentIndex,
    },
    { guid: activity.guid, state: InstanceState.ACTIVE, startTimestamp: beginOf(activity) ?? run.now },
    ...(isWaitingStep(activity) ? [{ guid: run.state.currentProcess ?? '', hasWaited: true }] : []),
  );
}

/** An operation that is under way when the technician comes back to its process isn't begun anew. */
function beginOf({ $type, state, startTimestamp }: ActivityInstance): Date | undefined {
  const isUnderWay = $type === BpmnElementType.ServiceTask && state === InstanceState.ACTIVE;
  return isUnderWay ? startTimestamp : undefined;
}

/** What was called goes on in the round and at the step where the event came, unless another record was chosen since. */
function findInterruptedCall(
  run: EngineRun,
  { id }: ActivityInstance,
  process: ProcessInstance,
): ContinueProcessContext | null {
  const called = findProcess(run.state.instances, findInterrupted(run, process, id));
  const chosen = process.lastTaskOutput?.activeId || called?.entityId;
  // A message may have led to the same call meanwhile, and taken it along.
  const isItsOwn = called?.parentGuid === process.guid;
  if (called?.state !== InstanceState.ACTIVE || chosen !== called.entityId || !isItsOwn) return null;
  return { guid: called.guid, readOnly: called.readOnly, parallelProcessesToActivate: [asItWas(called)] };
}

function calledProcess(
  { id, impl, calledElement = '' }: ActivityInstance,
  { guid, lastTaskOutput }: ProcessInstance,
  definition: ProcessDefinition | null,
): StartProcessContext {
  return {
    id: calledElement,
    cancelable: findCancelEvent(definition?.flowElements ?? {}, id) !== null,
    lastTaskOutput,
    readOnly:
      impl === 'call-process' && isCallListOutput(lastTaskOutput) && lastTaskOutput?.readonly === true,
    parentGuid: guid,
  };
}

function startedBySignal(element: FlowElement | null, { id, guid }: ProcessInstance): EngineStep[] {
  const startEventId = element?.parallelProcessConfig?.signalThrowEventLink;
  if (!element || !startEventId || getEventDefinitionType(element) !== BpmnElementType.SignalEvent) return [];
  const ctx = { id, startEventId, parentGuid: guid, readOnly: false, cancelable: false };
  return [{ do: 'start process', ctx }];
}
