import type { EntityId } from '../../core/entities/entity-slice';
import { entityOfProcess } from './entity-of-process';
import { BpmnElementType } from './definitions/bpmn-element-type';
import { mainEntityByImpl } from './definitions/main-entity';
import type { RootElements } from './definitions/workflow-definitions';
import { type ContextEntity, findProcess, type Instances, type ProcessInstance } from './instances';
import { calledBy, walkUp } from './process-chain';

/** The records that one process offers to its steps. */
export interface WorkLevel {
  /** The one that it works on. */
  readonly own: ContextEntity | null;
  /** What was chosen in its steps, the latest last. */
  readonly chosen: readonly ContextEntity[];
}

/**
 * What a step works with, the nearest first: the records of its process and of those around it. A line of work beside
 * others begins with its own and then has those of the work under way there.
 */
export function workLevels(instances: Instances, rootElements: RootElements, guid: string): WorkLevel[] {
  return processesAround(instances, guid).map((process) => ({
    own: entityOfProcess(process, rootElements),
    chosen: process.chosen ?? [],
  }));
}

function processesAround(instances: Instances, guid: string): ProcessInstance[] {
  const path = walkUp(instances, guid);
  return path
    .flatMap((process, at) => (isBeside(path[at + 1]) ? underWayIn(instances, process.guid) : [process]))
    .reverse();
}

/** A process and those under way inside it, the outermost first, whatever is shown in their place. */
export function underWayIn(instances: Instances, guid: string | undefined): ProcessInstance[] {
  const process = findProcess(instances, guid);
  return process ? [process, ...underWayIn(instances, calledBy(instances, process)?.guid)] : [];
}

/** An event has started it beside another one. */
export function isBeside(process: ProcessInstance | undefined): boolean {
  return (
    process?.$type === BpmnElementType.ParallelProcess || process?.$type === BpmnElementType.EventSubProcess
  );
}

/**
 * The record of a type that a process works on or that was chosen in it: null where it has none at the moment, undefined
 * where none works on that type.
 */
export function nearestRecord(entityName: string, levels: readonly WorkLevel[]): EntityId | null | undefined {
  const records = levels.flatMap(({ own, chosen }) => [...(own ? [own] : []), ...chosen]);
  return records.find((record) => record.entityName === entityName)?.entityId;
}

/**
 * The process that keeps what is chosen in one of its steps, as long as it lasts: that of the day, a tour, a call, a
 * customer or the pool, or a line of work beside them. The others only hand on to it what was chosen in them.
 */
export function keeperOfChoices(instances: Instances, guid: string): ProcessInstance | null {
  const path = walkUp(instances, guid);
  return path.findLast((process) => isBeside(process) || keepers.includes(process.impl)) ?? null;
}

const keepers = [...Object.keys(mainEntityByImpl), 'call-pool-process'];

/** What else is chosen belongs to these, and each of them to those before it. */
const work = ['Engineer', 'TourData', 'Task'];

/**
 * Whoever chooses anew puts down what he had, and with it all that he has chosen since and that belonged to it: another
 * device is one for the same call.
 */
export function withChosen(
  chosen: readonly ContextEntity[],
  record: ContextEntity,
): readonly ContextEntity[] {
  const at = chosen.findIndex(({ entityName }) => entityName === record.entityName);
  if (at < 0) return [...chosen, record];
  if (chosen[at].entityId === record.entityId && chosen[at].isOver === record.isOver) return chosen;
  const since = chosen.slice(at + 1).filter((other) => isAround(other, record));
  return [...chosen.slice(0, at), ...since, record];
}

function isAround(other: ContextEntity, record: ContextEntity): boolean {
  const [place, ownPlace] = [other, record].map(({ entityName }) => work.indexOf(entityName));
  return place >= 0 && (ownPlace < 0 || place < ownPlace);
}
