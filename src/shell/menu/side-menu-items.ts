import { isSignalStartEvent } from '../../engine/definitions/events';
import { bringInFront, putOthersAway } from '../../engine/operators/starting/lines-at-page';
import type { ActivityRef } from '../../state/oxel/activity-ref';
import { findFlowElement, labelOfLine } from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  findInstance,
  findProcess,
  type InstancePatch,
  type Instances,
  InstanceState,
} from '../../state/oxel/instances';
import { isParallelProcess } from '../../state/oxel/process-chain';
import { type MenuNode, menuNodesOf } from './menu-nodes';

/** An entry of the menu: a line of work that runs, or one that can be started. */
export interface SideMenuItem {
  readonly label: string;
  /** Its start event. */
  readonly id: string;
  /** The definition to start. */
  readonly containerId: string;
  /** The running process of the entry, or the one to start it in. */
  readonly parentActivityGuid: string;
  readonly startNewProcess: boolean;
  /** For every process on the way here, which of its parallel processes has to be in front. */
  readonly parallelProcessesToActivate: readonly InstancePatch[];
  /** What the user looks at. */
  readonly active: boolean;
  readonly disabled: boolean;
  /** It runs, seen or unseen. */
  readonly marked: boolean;
  readonly children: readonly SideMenuItem[];
}

/** What stands around the entry that is made. */
interface Surroundings {
  readonly activations: readonly InstancePatch[];
  readonly labels: readonly string[];
}

interface Entry {
  readonly level: number;
  readonly item: SideMenuItem;
}

/** @param lineAtHand the process of the day or of a message: the menu offers what can be done there */
export function sideMenuItems(
  instances: Instances,
  rootElements: RootElements,
  lineAtHand: string | undefined,
  lastUserActivity: ActivityRef | null,
): readonly SideMenuItem[] {
  const root = findProcess(instances, lineAtHand);
  if (!root) return [];
  const excluded = elementsAround(instances, lastUserActivity?.guid);
  const toItem = (node: MenuNode, around: Surroundings) =>
    menuItem(node, around, excluded, lastUserActivity?.parentGuid);
  const start = { activations: [], labels: [] };
  return menuNodesOf(root, instances, rootElements).flatMap((node) => nest(visit(node, start, toItem)));
}

/** The elements that the user is in. A call activity and what it calls have the same name behind their prefix. */
function elementsAround(instances: Instances, guid: string | undefined): ReadonlySet<string> {
  const elements = new Set<string>();
  let instance = findInstance(instances, guid);
  while (instance?.parentGuid) {
    elements.add(instance.id).add(instance.id.replace(/^_SubProcess_/, 'Task_'));
    instance = findInstance(instances, instance.parentGuid);
  }
  return elements;
}

/** A line that is in a sub-process shows the entries of that in its place. */
function visit(
  node: MenuNode,
  around: Surroundings,
  toItem: (node: MenuNode, around: Surroundings) => SideMenuItem,
): Entry[] {
  const here = {
    activations: [...around.activations, ...activationsAt(node)],
    labels: labelsAt(node, around.labels),
  };
  if (node.children.length) return node.children.flatMap((child) => visit(child, here, toItem));
  return [{ level: node.isMainLine ? node.depth - 1 : node.depth, item: toItem(node, here) }];
}

/** What he turns away from himself doesn't come back by itself. What he starts comes in front without this. */
function activationsAt({ process, isMainLine, running }: MenuNode): InstancePatch[] {
  if (isMainLine) return [putOthersAway(process.guid)];
  return running ? [bringInFront(process, running.guid)] : [];
}

function labelsAt(node: MenuNode, above: readonly string[]): readonly string[] {
  const { isMainLine, depth, definition, children } = node;
  const own = labelOf(node);
  if (!own || (isMainLine && depth === 0 && children.length)) return above;
  if (isMainLine) return [...above, own];
  if (depth === 1 && above.length === 1) return [own];
  return depth > 1 && definition.name ? [...above, definition.name, own] : [...above, own];
}

function labelOf({
  isMainLine,
  process,
  definition,
  startEvent,
  eventSubProcess,
}: MenuNode): string | undefined {
  if (isMainLine && isParallelProcess(process))
    return labelOfLine(definition, findFlowElement(definition, process.triggerEventId));
  if (isMainLine) return definition.name;
  const label = startEvent.parallelProcessConfig?.label || eventSubProcess?.name;
  return label || isSignalStartEvent(startEvent) ? label : labelOfLine(definition, startEvent);
}

function menuItem(
  node: MenuNode,
  { activations, labels }: Surroundings,
  excluded: ReadonlySet<string>,
  shownProcess: string | undefined,
): SideMenuItem {
  const { isMainLine, process, running, startEvent, eventSubProcess, definition } = node;
  const line = isMainLine ? process : running;
  return {
    label: labels.slice(-2).join(' › '),
    id: startEvent.id,
    containerId: (eventSubProcess ?? definition).id,
    parentActivityGuid: (running ?? process).guid,
    startNewProcess: !isMainLine && !running,
    parallelProcessesToActivate: activations,
    active: line !== null && line.guid === shownProcess,
    disabled: startEvent.parallelProcessConfig?.excludedActivities?.some((id) => excluded.has(id)) ?? false,
    marked: running?.state === InstanceState.ACTIVE,
    children: [],
  };
}

/** The deeper entries of a line stand under its last one of the first level, in one level of their own. */
function nest(entries: readonly Entry[]): readonly SideMenuItem[] {
  return entries.reduce<readonly SideMenuItem[]>((items, { level, item }) => {
    const last = items.at(-1);
    if (level <= 0 || !last) return [...items, item];
    return [...items.slice(0, -1), { ...last, children: [...last.children, item] }];
  }, []);
}
