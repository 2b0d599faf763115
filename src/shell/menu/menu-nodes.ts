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
  findProcess,
  type Instance,
  type Instances,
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
    const running = findProcess(instances, process.parallelProcessesMap[entry.startEvent.id]);
    const line = entry.isMainLine ? findInstance(instances, process.currentActivity) : running;
    const inside = findSubProcess(instances, line);
    return {
      ...entry,
      depth,
      definition,
      process,
      running,
      children: inside ? menuNodesOf(inside, instances, rootElements, depth + 1) : [],
    };
  });
  return sortBy(nodes.filter(canBeChosen), inMenuOrder);
}

/**
 * Timers and conditions start their processes by themselves. The technician can only go back to what they have started.
 */
function canBeChosen({ isMainLine, startEvent, running }: MenuNode): boolean {
  return isMainLine || isSignalStartEvent(startEvent) || running !== null;
}

function startEntriesOf(definition: ProcessDefinition, rootElements: RootElements): StartEntry[] {
  return Object.values(definition.flowElements ?? {}).flatMap((element): StartEntry[] => {
    if (element.$type === BpmnElementType.StartEvent) {
      const isMainLine = !hasEventDefinitions(element);
      const eventSubProcess = !isMainLine && isEventSubProcess(definition) ? definition : null;
      return [{ isMainLine, startEvent: element, eventSubProcess }];
    }
    const inner = isEventSubProcess(element) ? findRootElement(rootElements, element.id) : null;
    return inner ? startEntriesOf(inner, rootElements) : [];
  });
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

function inMenuOrder(one: MenuNode, other: MenuNode): number {
  return placeOf(one) - placeOf(other) || 0;
}

/** The main line first; what has no place of its own last. */
function placeOf({ isMainLine, startEvent }: MenuNode): number {
  if (isMainLine) return -Infinity;
  return parseIntOrNull(startEvent.parallelProcessConfig?.navOrder) ?? Infinity;
}
