import type { EntityId } from '../../core/entities/entity-slice';
import type { SyncContext } from '../../core/entities/sync-context';
import type { TaskOutput } from './task-output';

/** The record of a type that somebody works on. */
export interface ContextEntity {
  readonly entityName: string;
  /** Null where he has none, such as in the process of a call without one: no other is meant there. */
  readonly entityId: EntityId | null;
  /** Where it was fetched from, if it is none of the technician's own. */
  readonly syncContext?: SyncContext;
  /** Its process has ended: what follows is still about it, but doesn't open it again. */
  readonly isOver?: boolean;
}

export enum InstanceState {
  /** Laid out, not started. */
  INITIALIZED = 0,
  ACTIVE = 1,
  COMPLETED = 2,
  /** A process whose record is gone; it can't be continued. */
  REMOVED = 3,
}

/**
 * The process and activity instances of the run by their guids, in the order of creation; those that later ones have
 * replaced are forgotten. That order decides which instance is used again, so the map is never sorted anew.
 */
export type Instances = Readonly<Record<string, Instance>>;

export type Instance = ProcessInstance | ActivityInstance;

/*
 * Words of comments and tests:
 * - the day: the root process;
 * - a room: what a step of a process has opened and leads back from, such as the measurements of a device in a call;
 * - inside a process run its rooms, and a loop's rounds;
 * - beside it runs what an event has started there, such as a message or a tap in the side menu;
 * - a line of work: the day, or what runs beside something, with all inside it. The line in front has the page;
 * - at hand: what the technician sees and works on now, in whichever line;
 * - only looked at: opened read-only. It shows its steps and takes none.
 */

export interface ProcessInstance {
  readonly guid: string;
  /** The root element that it runs. */
  readonly id: string;
  readonly $type: string;
  /** The kind of process screen: "root-process", "call-process" and so on. */
  readonly impl: string;
  /** The start event that started it. */
  readonly triggerEventId: string;
  /** The process that started it; empty for a root process. */
  readonly parentGuid: string;
  /** The record that it works on. */
  readonly entityId?: EntityId | null;
  /** The records that were chosen in its steps, the latest last. */
  readonly chosen?: readonly ContextEntity[];
  readonly state: InstanceState;
  readonly readOnly: boolean;
  /** It was opened from a list of calls, which says when it is open for work. */
  readonly isListed?: boolean;
  /** The call activity that started it has a cancel event. */
  readonly cancelable?: boolean;
  /** The step that the process stepper shows. */
  readonly currentIndex: number;
  readonly currentActivity: string | null;
  readonly completedActivityGuids: readonly string[];
  readonly pendingActivityGuids: readonly string[];
  /** The process shown in place of this one; empty when none is. */
  readonly activeParallelProcess: string;
  /** Who had the page before it and has it again behind it, the latest last; empty stands for this process itself. */
  readonly coveredProcesses?: readonly string[];
  /** The processes that events started beside this one, by the id of their start event. */
  readonly parallelProcessesMap: Readonly<Record<string, string>>;
  /** The start events that have started a process beside this one; a timer among them doesn't fire again. */
  readonly firedStartEvents?: readonly string[];
  /** The event that has interrupted one of its steps last, or ended the waiting for others. */
  readonly latestEvent?: string;
  /** The steps that it and the events since then have interrupted, by their elements: for a call activity its process. */
  readonly interrupted?: Readonly<Record<string, string>>;
  /** The loops under way among the children, by the id of the looping definition. */
  readonly multiInstanceExecutions: Readonly<Record<string, MultiInstanceExecution>>;
  readonly lastTaskOutput?: TaskOutput | null;
  readonly startTimestamp: Date;
  /** When it was first opened for work; nothing while it has only been looked at. */
  readonly workTimestamp?: Date;
  readonly endTimestamp?: Date;
  /** Which round of a loop this is, from 0. */
  readonly loopCounter?: number;
  /** Of a root process: one of its steps had to wait for someone or something. */
  readonly hasWaited?: boolean;
  /** The activity before which all content is locked. */
  readonly lockBefore?: string;
  readonly title?: string;
}

export interface MultiInstanceExecution {
  readonly nrOfInstances: number;
  readonly nrOfCompletedInstances: number;
}

export interface ActivityInstance {
  readonly guid: string;
  /** The process that it belongs to. */
  readonly parentGuid: string;
  /** The element of the workflow that it runs. */
  readonly id: string;
  readonly $type: string;
  readonly state: InstanceState;
  readonly impl?: string;
  /** Of a call activity: the root element that it starts. */
  readonly calledElement?: string;
  /** Of a call activity: the process that it started, `notStartedGuid` until then. */
  readonly calledInstance?: string;
  /** Of a call activity: nothing that it calls has a screen. */
  readonly isUnseen?: boolean;
  /** Done, it has left an output of its own: until then the steps behind it read the one before. */
  readonly hasOutput?: boolean;
  readonly startTimestamp?: Date;
  readonly endTimestamp?: Date;
}

/** Stands in `calledInstance` until a call activity has started its process. */
export const notStartedGuid = '00000000-0000-0000-0000-000000000000';

/** A change of one instance; a guid that isn't in the map changes nothing. */
export type InstancePatch = { readonly guid: string } & Partial<ProcessInstance & ActivityInstance>;

export function isProcessInstance(instance: Instance | null | undefined): instance is ProcessInstance {
  return instance != null && 'pendingActivityGuids' in instance;
}

export function processesIn(instances: Instances): ProcessInstance[] {
  return Object.values(instances).filter(isProcessInstance);
}

/** Those of a kind that have begun and not ended, at hand or not. */
export function openProcesses(instances: Instances, impl: string): ProcessInstance[] {
  return processesIn(instances).filter((process) => isOpenProcess(process, impl));
}

export function isOpenProcess(process: ProcessInstance, impl: string): boolean {
  return process.impl === impl && process.state === InstanceState.ACTIVE;
}

/** Those that go on wherever they are opened again. Where no step was done, such as after a look, there is nothing to go on with. */
export function begunCalls(instances: Instances): ProcessInstance[] {
  return openProcesses(instances, 'call-process').filter(
    ({ workTimestamp, completedActivityGuids, latestEvent }) =>
      workTimestamp !== undefined && (completedActivityGuids.length > 0 || latestEvent !== undefined),
  );
}

export function findInstance(instances: Instances, guid: string | null | undefined): Instance | null {
  return guid && Object.hasOwn(instances, guid) ? instances[guid] : null;
}

export function findProcess(instances: Instances, guid: string | null | undefined): ProcessInstance | null {
  const instance = findInstance(instances, guid);
  return isProcessInstance(instance) ? instance : null;
}

export function findActivity(instances: Instances, guid: string | null | undefined): ActivityInstance | null {
  const instance = findInstance(instances, guid);
  return instance && !isProcessInstance(instance) ? instance : null;
}

export function findParentInstance(
  instances: Instances,
  instance: Instance | null | undefined,
): ProcessInstance | null {
  return findProcess(instances, instance?.parentGuid);
}

export function isLiveInstance(instances: Instances, guid: string | null | undefined): boolean {
  const instance = findInstance(instances, guid);
  return instance != null && instance.state !== InstanceState.REMOVED;
}

/** The guids of the steps that are done, and of the present one. */
export function begunSteps({ completedActivityGuids, currentActivity }: ProcessInstance): string[] {
  return currentActivity ? [...completedActivityGuids, currentActivity] : [...completedActivityGuids];
}
