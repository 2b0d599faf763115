import { BpmnElementType } from './definitions/bpmn-element-type';
import { isProcess, isSubProcess } from './definitions/element-kinds';
import {
  findActivity,
  findInstance,
  findParentInstance,
  findProcess,
  type Instances,
  isProcessInstance,
  type ProcessInstance,
  processesIn,
} from './instances';

/**
 * The stack of processes from the root to the one shown deepest; with a guid, from the root down to that instance.
 * A parallel process brings the processes beside it, since it works on their records too: first of all on those of the
 * one under way, not of the one opened last.
 */
export function getProcessChain(
  instances: Instances,
  currentProcess: string | undefined,
  guid?: string | null,
): ProcessInstance[] {
  return guid ? chainUpFrom(instances, guid) : chainDownFrom(instances, currentProcess);
}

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

function chainDownFrom(instances: Instances, guid: string | undefined): ProcessInstance[] {
  const chain = new Set<ProcessInstance>();
  for (const process of walkDown(instances, guid)) {
    // A process that came in beside its siblings moves behind them: the deepest one stands last.
    chain.delete(process);
    chain.add(process);
    if (isParallelProcess(process)) addProcessesUnder(instances, process.guid, chain);
  }
  return [...chain];
}

function chainUpFrom(instances: Instances, guid: string): ProcessInstance[] {
  const chain = new Set<ProcessInstance>();
  for (const process of walkUp(instances, guid).reverse()) {
    chain.add(process);
    if (!isParallelProcess(process)) continue;
    const underWay = calledBy(instances, findParentInstance(instances, process));
    if (underWay) chain.add(underWay);
    addProcessesUnder(instances, process.parentGuid, chain);
  }
  return [...chain].reverse();
}

function addProcessesUnder(instances: Instances, parentGuid: string, chain: Set<ProcessInstance>): void {
  const children = processesIn(instances).filter(
    (process) => process.parentGuid === parentGuid && isPartOfChains(process),
  );
  for (const child of children.reverse()) chain.add(child);
}

function isPartOfChains(process: ProcessInstance): boolean {
  return isProcess(process) || isSubProcess(process) || isParallelProcess(process);
}

/** A process with everything that runs in it. */
export function guidsUnder(instances: Instances, guid: string | undefined): string[] {
  if (!findInstance(instances, guid)) return [];
  return Object.keys(instances).filter((key) =>
    walkUp(instances, key).some((process) => process.guid === guid),
  );
}
