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

/** Such as a call that is over, with all that was left in it or beside it. */
export function isOnlyLookedAt(instances: Instances, guid: string): boolean {
  return walkUp(instances, guid).some(({ readOnly }) => readOnly);
}

export function isParallelProcess(process: ProcessInstance): boolean {
  return process.$type === BpmnElementType.ParallelProcess;
}

function shownInside(instances: Instances, process: ProcessInstance): ProcessInstance | null {
  return shownBeside(instances, process) ?? calledBy(instances, process);
}

/**
 * The parallel process shown in place of another. One that waits for an event, such as a reminder, leaves the page to the
 * work until then, unless it waits in something that it has opened a screen for.
 */
export function shownBeside(instances: Instances, process: ProcessInstance | null): ProcessInstance | null {
  const beside = findProcess(instances, process?.activeParallelProcess);
  if (!beside || !isWaiting(instances, beside.guid)) return beside;
  const opened = findActivity(instances, beside.currentActivity);
  return isUserActivity(opened) ? beside : null;
}

/** Whether an event is the last thing that a line of work has come to, and no screen. */
export function isWaiting(instances: Instances, line: string | undefined): boolean {
  const latest = latestStop(instances, line);
  return latest !== undefined && waitsForEvent(latest);
}

/** The last screen or event that a line of work has come to. */
export function latestStop(instances: Instances, line: string | undefined): ActivityInstance | undefined {
  return walkDown(instances, line)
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
