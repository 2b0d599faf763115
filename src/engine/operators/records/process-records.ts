import type { EntityId } from '../../../core/entities/entity-slice';
import { isDefined } from '../../../core/utility/values/type-tests';
import { createUuid } from '../../../core/utility/values/uuid';
import { isAttachedProcess } from '../../../state/oxel/attached-process';
import { isProcess, isSubProcess } from '../../../state/oxel/definitions/element-kinds';
import { findElementDefinition } from '../../../state/oxel/definitions/find-definition';
import { getMainEntity } from '../../../state/oxel/definitions/main-entity';
import type { ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import { findProcess, isProcessInstance, type ProcessInstance } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { hasDefinitionType, isMessageStartEvent, type StartElement } from '../../definitions/events';
import { hasLoopCharacteristics } from '../../definitions/flow-graph';
import { getResumeElementForTaskStatus } from '../../paths/resume-element';
import type { EngineRun, ReleasedRecords } from '../run/engine-run';

/** The guid that a process runs under and the record that it works on. */
export interface ProcessIdentity {
  readonly guid: string;
  readonly entityId: EntityId | null;
}

/** A process opened again for the same record under the same parent is the one that was there before. */
export function getGuidAndEntityIdForImpl(
  run: EngineRun,
  definition: ProcessDefinition,
  parentGuid: string,
  start: StartElement,
  chosenRecord?: EntityId | null,
): ProcessIdentity {
  const entityId =
    chosenRecord ??
    recordBeside(run, definition, parentGuid, start) ??
    activeRecordId(run, getMainEntity(definition.impl, definition.configs));
  const isAlwaysNew = hasLoopCharacteristics(definition) || isMessageStartEvent(start);
  const earlier = isAlwaysNew ? undefined : findEarlier(run, definition, parentGuid, entityId);
  const guid = hasDefinitionType(start) ? earlier?.parallelProcessesMap[start.id] : earlier?.guid;
  return { guid: guid ?? createUuid(), entityId };
}

/** What an event starts beside a call works on that call, whichever one is active while the event happens. */
function recordBeside(
  run: EngineRun,
  { id }: ProcessDefinition,
  parentGuid: string,
  start: StartElement,
): EntityId | null {
  const parent = hasDefinitionType(start) ? findProcess(run.state.instances, parentGuid) : null;
  return parent?.id === id ? (parent.entityId ?? null) : null;
}

/** Where the process of a call under way goes on; null when it starts at its beginning. */
export function getOffsetElement(
  run: EngineRun,
  definition: ProcessDefinition,
  entityId: EntityId | null,
): string | null {
  if (definition.impl !== 'call-process') return null;
  const task = taskOf(run, entityId);
  return task ? getResumeElementForTaskStatus(definition.flowElements ?? {}, Number(task['Status'])) : null;
}

/**
 * Puts the record of an ended process down, unless other work under way still stands on the same one. A call opened
 * inside another gives way to that one again.
 */
export function resetEntity(run: EngineRun, process: ProcessInstance): EngineRun {
  const entityName = mainEntityOf(run, process);
  const activeId = entityName ? activeIdInStore(run, entityName) : null;
  if (!entityName || activeId === null || activeId !== process.entityId) return run;
  if (isNeededElsewhere(run, process, entityName)) return run;
  const id = run.released[entityName]?.id ?? activeId;
  const next = recordAround(run, process, entityName);
  return { ...run, released: { ...run.released, [entityName]: { id, next } } };
}

/** What the action has put down and not taken up again, such as a call that goes on in the next process. */
export function recordsLeft(run: EngineRun): ReleasedRecords {
  const left = Object.entries(run.released).filter(
    ([entityName, { id }]) =>
      !processesOn(run, entityName, id).some(({ guid }) => isAttachedProcess(run.state, guid)),
  );
  return Object.fromEntries(left);
}

function recordAround(run: EngineRun, { parentGuid }: ProcessInstance, entityName: string): EntityId | null {
  const around = walkUp(run.state.instances, parentGuid).findLast(
    (process) => isDefined(process.entityId) && mainEntityOf(run, process) === entityName,
  );
  return around?.entityId ?? null;
}

function isNeededElsewhere(run: EngineRun, process: ProcessInstance, entityName: string): boolean {
  const { instances } = run.state;
  return processesOn(run, entityName, process.entityId).some(
    (other) => !walkUp(instances, other.guid).includes(process) && isAttachedProcess(run.state, other.guid),
  );
}

function processesOn(run: EngineRun, entityName: string, entityId?: EntityId | null): ProcessInstance[] {
  return Object.values(run.state.instances)
    .filter(isProcessInstance)
    .filter((process) => process.entityId === entityId && mainEntityOf(run, process) === entityName);
}

export function mainEntityOf(run: EngineRun, process: ProcessInstance): string | null {
  const definition = findElementDefinition(run.state.definitions.rootElements, process.id);
  return getMainEntity(process.impl, definition?.configs);
}

function activeRecordId(run: EngineRun, entityName: string | null): EntityId | null {
  if (!entityName) return null;
  const resource = entityName === 'Engineer' ? run.world.getActiveResourceNr() : null;
  return resource || activeIdInStore(run, entityName);
}

/** The store still shows records that this action has put down. */
export function activeIdInStore(run: EngineRun, entityName: string): EntityId | null {
  return Object.hasOwn(run.released, entityName)
    ? run.released[entityName].next
    : (run.world.getActiveId(entityName) ?? null);
}

function findEarlier(
  run: EngineRun,
  { id, impl }: ProcessDefinition,
  parentGuid: string,
  entityId: EntityId | null,
): ProcessInstance | undefined {
  return Object.values(run.state.instances)
    .filter(isProcessInstance)
    .filter((process) => isProcess(process) || isSubProcess(process))
    .find(
      (process) =>
        process.id === id &&
        process.parentGuid === parentGuid &&
        (impl === 'root-process' || (entityId !== null && process.entityId === entityId)),
    );
}

function taskOf(run: EngineRun, entityId: EntityId | null) {
  const own = entityId !== null ? run.world.getRecord('Task', entityId) : null;
  const active = activeIdInStore(run, 'Task');
  return own ?? (active !== null ? run.world.getRecord('Task', active) : null);
}
