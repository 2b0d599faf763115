import { BpmnElementType } from './definitions/bpmn-element-type';
import {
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
  return process.activeParallelProcess
    ? findProcess(instances, process.activeParallelProcess)
    : calledBy(instances, process);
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
