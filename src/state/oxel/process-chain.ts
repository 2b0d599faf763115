import { BpmnElementType } from './definitions/bpmn-element-type';
import { isUserActivity, waitsForEvent } from './definitions/element-kinds';
import {
  type ActivityInstance,
  begunSteps,
  findActivity,
  findInstance,
  findParentInstance,
  findProcess,
  type Instances,
  isProcessInstance,
  type ProcessInstance,
} from './instances';

/** The processes shown one inside the other, from the given one to the deepest. */
export function walkDown(instances: Instances, guid: string | null | undefined): ProcessInstance[] {
  const path: ProcessInstance[] = [];
  let process = findProcess(instances, guid);
  while (process && !path.includes(process)) {
    path.push(process);
    process = shownInside(instances, process);
  }
  return path;
}

/** The processes that an instance hangs under, the outermost first, and itself when it is one. */
export function walkUp(instances: Instances, guid: string | null | undefined): ProcessInstance[] {
  const path: ProcessInstance[] = [];
  const instance = findInstance(instances, guid);
  let process = isProcessInstance(instance) ? instance : findParentInstance(instances, instance);
  while (process && !path.includes(process)) {
    path.unshift(process);
    process = findParentInstance(instances, process);
  }
  return path;
}

export function isParallelProcess(process: ProcessInstance): boolean {
  return process.$type === BpmnElementType.ParallelProcess;
}

function shownInside(instances: Instances, process: ProcessInstance): ProcessInstance | null {
  return shownBeside(instances, process) ?? calledBy(instances, process);
}

/**
 * The lines of work that want the page at a process, the one that came to it last at the end. Empty stands for its own, which
 * has the page when no other does.
 */
export function linesAt({ coveredProcesses = [], activeParallelProcess }: ProcessInstance): string[] {
  return [...coveredProcesses, activeParallelProcess];
}

/** The parallel process shown in place of another. */
export function shownBeside(instances: Instances, process: ProcessInstance | null): ProcessInstance | null {
  const lines = process ? linesAt(process) : [];
  if (!process || !lines.some(Boolean)) return null;
  const shown = lines.findLast((guid) =>
    guid
      ? hasPage(instances, walkDown(instances, guid))
      : !isWaiting(instances, [process, ...walkDown(instances, calledBy(instances, process)?.guid)]),
  );
  return findProcess(instances, shown);
}

/**
 * One that waits for an event, such as a reminder, leaves the page to those before it until then, unless a call was opened
 * in it: that can be left there.
 */
function hasPage(instances: Instances, line: ProcessInstance[]): boolean {
  return line.some(({ impl }) => impl === 'call-process') || (line.length > 0 && !isWaiting(instances, line));
}

/**
 * Whether an event is the last thing that a line of work has come to, and no screen. One that has interrupted a step counts
 * while only operations run behind it: they disturb nobody.
 */
export function isWaiting(instances: Instances, line: ProcessInstance[]): boolean {
  const latest = latestStop(instances, line);
  if (latest) return waitsForEvent(latest);
  return line.flatMap(begunSteps).length > 0 && line[0].latestEvent !== undefined;
}

/** The last screen or event that a line of work has come to. */
export function latestStop(instances: Instances, line: ProcessInstance[]): ActivityInstance | undefined {
  return line
    .flatMap(begunSteps)
    .flatMap((guid) => findActivity(instances, guid) ?? [])
    .findLast((step) => isUserActivity(step) || waitsForEvent(step));
}

/** The process that the current step of another has opened. */
export function calledBy(instances: Instances, process: ProcessInstance | null): ProcessInstance | null {
  return findProcess(instances, findActivity(instances, process?.currentActivity)?.calledInstance);
}

/** A process with everything that runs in it. */
export function guidsUnder(instances: Instances, guid: string | undefined): string[] {
  if (!findInstance(instances, guid)) return [];
  return Object.keys(instances).filter((key) =>
    walkUp(instances, key).some((process) => process.guid === guid),
  );
}
