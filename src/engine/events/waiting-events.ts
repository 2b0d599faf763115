import { findActivities, findCurrentActivity } from '../../state/oxel/current-process';
import { isAttachedProcess, runsBeside } from '../../state/oxel/attached-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { isUserActivity } from '../../state/oxel/definitions/element-kinds';
import { findRootElement } from '../../state/oxel/definitions/find-definition';
import type {
  FlowElement,
  FlowElements,
  ProcessDefinition,
} from '../../state/oxel/definitions/workflow-definitions';
import {
  findProcess,
  type Instances,
  InstanceState,
  type ProcessInstance,
  processesIn,
} from '../../state/oxel/instances';
import { ContinueProcess, FinishActivity, StartProcess } from '../../state/oxel/oxel-engine.actions';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import { isParallelProcess, walkUp } from '../../state/oxel/process-chain';
import type { TaskOutput } from '../../state/oxel/task-output';
import { isBeside } from '../../state/oxel/work-levels';
import { getEventDefinitionType, hasEventDefinitions } from '../definitions/events';
import { getBoundaryEvents, getSuccessors, isStartEventWithOutgoing } from '../definitions/flow-graph';
import { isWaitingStep } from '../definitions/waiting-step';
import { isBehindEvent } from '../paths/behind-event';
import type { EventContext } from './event-context';

/** An event outside the engine that the workflow waits for. */
export interface WaitingEvent {
  /** The same from one state to the next for as long as the workflow waits. */
  readonly key: string;
  readonly element: FlowElement;
  readonly context: EventContext;
  /** What the process that the event starts has for its first output: the message, if there was one. */
  toAction(message: TaskOutput | null): object;
}

/**
 * All events that count in this state. Those of a process that was left don't: its timers and messages would pull
 * the technician out of what he does now.
 */
export function findWaitingEvents(state: OxelEngineStateModel): WaitingEvent[] {
  return processesIn(state.instances)
    .filter(({ state: itsState }) => itsState === InstanceState.ACTIVE)
    .filter(({ guid }) => isAttachedProcess(state, guid))
    .flatMap((process) => {
      const definition = findRootElement(state.definitions.rootElements, process.id);
      if (!definition) return [];
      return [...startEvents(process, definition), ...stepEvents(state.instances, process, definition)];
    });
}

/** Events that start a process beside this one. What runs beside a process shares its events: they fire there. */
function startEvents(process: ProcessInstance, { flowElements = {} }: ProcessDefinition): WaitingEvent[] {
  if (isParallelProcess(process)) return [];
  return Object.values(flowElements)
    .filter((element) => isStartEventWithOutgoing(element) && hasEventDefinitions(element))
    .filter((element) => canStart(process, element))
    .map((element) => ({
      key: keyOf(process, element),
      element,
      context: {
        processGuid: process.guid,
        startTimestamp: process.workTimestamp ?? process.startTimestamp,
        hasFired: hasStarted(process, element),
      },
      toAction: (lastTaskOutput) =>
        new StartProcess({
          id: process.id,
          startEventId: element.id,
          parentGuid: process.guid,
          lastTaskOutput,
        }),
    }));
}

/**
 * The time of a timer stays over, so it would start its process again and again. What is only looked at has no time
 * that could be over.
 */
function canStart(process: ProcessInstance, element: FlowElement): boolean {
  const isRunning = element.id === process.triggerEventId || element.id in process.parallelProcessesMap;
  return !isRunning && !(isTimer(element) && (process.readOnly || hasStarted(process, element)));
}

function hasStarted(process: ProcessInstance, element: FlowElement): boolean {
  return process.firedStartEvents?.includes(element.id) ?? false;
}

/**
 * Events that lead on from the step under way. A process that may only be looked at stays where it is, and no time runs
 * out on a call that is only looked at: its reminder would lead back to it as if to work.
 */
function stepEvents(
  instances: Instances,
  process: ProcessInstance,
  { flowElements = {} }: ProcessDefinition,
): WaitingEvent[] {
  const activity = findCurrentActivity(instances, process);
  const called = findProcess(instances, activity?.calledInstance);
  if (activity?.state !== InstanceState.ACTIVE || isSilent(instances, process)) return [];
  const element = findElement(flowElements, activity.id);
  const waitFor = (event: FlowElement, action: object): WaitingEvent => ({
    key: keyOf(activity, event),
    element: event,
    context: {
      processGuid: process.guid,
      startTimestamp: later(activity.startTimestamp, called?.workTimestamp),
      hasFired: event.id === process.latestEvent && isHintOver(event, instances, process, flowElements),
    },
    toAction: () => action,
  });
  if (element?.$type === BpmnElementType.IntermediateCatchEvent) {
    return [waitFor(element, new FinishActivity(activity.guid))];
  }
  const counts = (event: FlowElement) => !called?.readOnly || !isTimer(event);
  return [...eventsAfterGateway(element, flowElements), ...interruptions(flowElements, activity.id)]
    .filter(counts)
    .map((event) => waitFor(event, new ContinueProcess({ guid: process.guid, activityId: event.id })));
}

/**
 * In a call that is closed or only looked at, nothing goes on in its rooms either; beside it all does, such as up to the end
 * of the break that has closed it. When it has ended, what waits there would remind nobody.
 */
function isSilent(instances: Instances, { guid }: ProcessInstance): boolean {
  const path = walkUp(instances, guid);
  const line = path.slice(Math.max(path.findLastIndex(isBeside), 0));
  const isOver = (process: ProcessInstance, at: number) =>
    process.state !== InstanceState.ACTIVE && runsBeside(process, path[at + 1]?.guid);
  return line.some(({ readOnly }) => readOnly) || path.some(isOver);
}

/**
 * A hint may lead back to the step that it interrupted, and would come again at once: while the phone is offline, or
 * after no time at all. Where nobody was told anything, the operations behind a condition may have more of the same to
 * do; behind a timer there is nothing new.
 */
function isHintOver(
  event: FlowElement,
  instances: Instances,
  process: ProcessInstance,
  elements: FlowElements,
): boolean {
  const since = findActivities(instances, process.completedActivityGuids);
  const isOver = isTimer(event) || since.some((step) => isUserActivity(step) || isWaitingStep(step));
  return isOver && event.attachedToRef !== undefined && isBehindEvent(instances, process, elements);
}

/** The first of them to fire decides the way. */
function eventsAfterGateway(gateway: FlowElement | null, elements: FlowElements): FlowElement[] {
  if (gateway?.$type !== BpmnElementType.EventBasedGateway) return [];
  return getSuccessors(gateway, elements)
    .map((id) => findElement(elements, id))
    .filter((event) => event !== null);
}

/** The user alone decides about the event that cancels a process, whatever else the document says of it. */
function interruptions(elements: FlowElements, activityId: string): FlowElement[] {
  return getBoundaryEvents(elements, activityId).filter((event) => event.impl !== 'CancelEvent');
}

function isTimer(element: FlowElement): boolean {
  return getEventDefinitionType(element) === BpmnElementType.TimerEvent;
}

function later(a: Date | undefined, b: Date | undefined): Date | undefined {
  return a && b && b > a ? b : a;
}

function findElement(elements: FlowElements, id: string): FlowElement | null {
  return Object.hasOwn(elements, id) ? elements[id] : null;
}

function keyOf(instance: { readonly guid: string }, element: FlowElement): string {
  return `${instance.guid} ${element.id}`;
}
