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
 * The parallel process shown in place of another. One that waits for an event, such as a reminder, leaves the page to the
 * work until then; so does what it has called, as long as that had no screen.
 */
export function shownBeside(instances: Instances, process: ProcessInstance | null): ProcessInstance | null {
  const beside = findProcess(instances, process?.activeParallelProcess);
  const begun = beside ? begunIn(instances, beside.guid) : [];
  const latest = begun.at(-1);
  const isWaiting = latest !== undefined && waitsForEvent(latest);
  return isWaiting && (latest.parentGuid === beside?.guid || !begun.some(isUserActivity)) ? null : beside;
}

/** The steps done and at hand in a line of work, in their order. */
export function begunIn(instances: Instances, line: string | undefined): ActivityInstance[] {
  return walkDown(instances, line)
    .flatMap(begunSteps)
    .flatMap((guid) => findActivity(instances, guid) ?? []);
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
