import { sortBy } from '../../core/utility/records/lists';
import { parseIntOrNull } from '../../core/utility/values/numbers';
import { hasEventDefinitions, isSignalStartEvent } from '../../engine/definitions/events';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { isEventSubProcess, isSubProcess } from '../../state/oxel/definitions/element-kinds';
import { findRootElement } from '../../state/oxel/definitions/find-definition';
import type {
  FlowElement,
  ProcessDefinition,
  RootElements,
} from '../../state/oxel/definitions/workflow-definitions';
import {
  findInstance,
  type Instance,
  type Instances,
  InstanceState,
  isProcessInstance,
  type ProcessInstance,
} from '../../state/oxel/instances';

/** A start event of a running process: its main line, or a process that can be started beside it. */
export interface MenuNode {
  readonly isMainLine: boolean;
  readonly depth: number;
  readonly startEvent: FlowElement;
  /** Where the start event stands, when that is an event sub-process. */
  readonly eventSubProcess: ProcessDefinition | null;
  readonly definition: ProcessDefinition;
  readonly process: ProcessInstance;
  /** The process that the start event has started. */
  readonly running: ProcessInstance | null;
  /** The nodes of the sub-process that this line is in. */
  readonly children: readonly MenuNode[];
}

type StartEntry = Pick<MenuNode, 'isMainLine' | 'startEvent' | 'eventSubProcess'>;

export function menuNodesOf(
  process: ProcessInstance,
  instances: Instances,
  rootElements: RootElements,
  depth = 0,
): readonly MenuNode[] {
  const definition = findRootElement(rootElements, process.id);
  if (!definition) return [];
  const nodes = startEntriesOf(definition, rootElements).map((entry): MenuNode => {
    const line = findInstance(instances, firstOfLine(process, entry));
    const inside = findSubProcess(instances, line);
    return {
      ...entry,
      depth,
      definition,
      process,
      running: findRunning(instances, entry.startEvent.id),
      children: inside ? menuNodesOf(inside, instances, rootElements, depth + 1) : [],
    };
  });
  return sortBy(nodes, inMenuOrder);
}

/** Timers, messages and conditions start their processes by themselves: they have no entry. */
function startEntriesOf(definition: ProcessDefinition, rootElements: RootElements): StartEntry[] {
  return Object.values(definition.flowElements ?? {}).flatMap((element): StartEntry[] => {
    if (isSignalStartEvent(element)) {
      const eventSubProcess = isEventSubProcess(definition) ? definition : null;
      return [{ isMainLine: false, startEvent: element, eventSubProcess }];
    }
    if (element.$type === BpmnElementType.StartEvent && !hasEventDefinitions(element)) {
      return [{ isMainLine: true, startEvent: element, eventSubProcess: null }];
    }
    const inner = isEventSubProcess(element) ? findRootElement(rootElements, element.id) : null;
    return inner ? startEntriesOf(inner, rootElements) : [];
  });
}

function firstOfLine(process: ProcessInstance, { isMainLine, startEvent }: StartEntry): string | null {
  return isMainLine ? process.currentActivity : process.parallelProcessesMap[startEvent.id];
}

/** The sub-process that a line of work has reached, over whatever was called on the way. */
function findSubProcess(instances: Instances, line: Instance | null): ProcessInstance | null {
  const next = findInstance(instances, line && guidInside(line));
  if (!next) return null;
  return isProcessInstance(next) && isSubProcess(next) ? next : findSubProcess(instances, next);
}

function guidInside(instance: Instance): string | null | undefined {
  return isProcessInstance(instance) ? instance.currentActivity : instance.calledInstance;
}

function findRunning(instances: Instances, startEventId: string): ProcessInstance | null {
  const running = Object.values(instances)
    .filter(isProcessInstance)
    .find(
      ({ $type, state, triggerEventId }) =>
        ($type === BpmnElementType.EventSubProcess || $type === BpmnElementType.ParallelProcess) &&
        state !== InstanceState.COMPLETED &&
        triggerEventId === startEventId,
    );
  return running ?? null;
}

function inMenuOrder(one: MenuNode, other: MenuNode): number {
  return placeOf(one) - placeOf(other) || 0;
}

/** The main line first; what has no place of its own last. */
function placeOf({ isMainLine, startEvent }: MenuNode): number {
  if (isMainLine) return -Infinity;
  return parseIntOrNull(startEvent.parallelProcessConfig?.navOrder) ?? Infinity;
}
