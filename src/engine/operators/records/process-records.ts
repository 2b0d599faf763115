import type { EntityId } from '../../../core/entities/entity-slice';
import { isDefined } from '../../../core/utility/values/type-tests';
import { createUuid } from '../../../core/utility/values/uuid';
import { isAttachedProcess } from '../../../state/oxel/attached-process';
import { isProcess, isSubProcess } from '../../../state/oxel/definitions/element-kinds';
import { findElementDefinition } from '../../../state/oxel/definitions/find-definition';
import { getMainEntity } from '../../../state/oxel/definitions/main-entity';
import type { ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import { findProcess, isOpenProcess, processesIn, type ProcessInstance } from '../../../state/oxel/instances';
import { hasDefinitionType, isMessageStartEvent, type StartElement } from '../../definitions/events';
import { hasLoopCharacteristics } from '../../definitions/flow-graph';
import { getResumeElementForTaskStatus } from '../../paths/resume-element';
import { workLevels } from '../../../state/oxel/work-levels';
import type { EngineRun } from '../run/engine-run';

/** The guid that a process runs under, the record that it works on, and the title that its screen gave it before. */
export interface ProcessIdentity {
  readonly guid: string;
  readonly entityId: EntityId | null;
  readonly title?: string;
}

/**
 * A process opened again for the same record under the same parent is the one that was there before. So is a call that was
 * left open, wherever it is opened again.
 */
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
    recordToOpen(run, getMainEntity(definition.impl, definition.configs), parentGuid);
  const isAlwaysNew = hasLoopCharacteristics(definition) || isMessageStartEvent(start);
  const earlier = isAlwaysNew ? undefined : findEarlier(run, definition, parentGuid, entityId);
  const guid = hasDefinitionType(start) ? earlier?.parallelProcessesMap[start.id] : earlier?.guid;
  const title = findProcess(run.state.instances, guid)?.title;
  return { guid: guid ?? createUuid(), entityId, title };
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

/** The step behind which the process of a call under way goes on; null when it starts at its beginning. */
export function getOffsetElement(
  run: EngineRun,
  definition: ProcessDefinition,
  entityId: EntityId | null,
): string | null {
  if (definition.impl !== 'call-process') return null;
  const task = entityId === null ? null : run.world.getRecord('Task', entityId);
  const { rootElements } = run.state.definitions;
  return task ? getResumeElementForTaskStatus(rootElements, definition, Number(task['Status'])) : null;
}

export function mainEntityOf(run: EngineRun, process: ProcessInstance): string | null {
  const definition = findElementDefinition(run.state.definitions.rootElements, process.id);
  return getMainEntity(process.impl, definition?.configs);
}

/**
 * What was chosen last, be it inside a process on another one; else the record that work around is about, or the customer of
 * the call there.
 */
function recordToOpen(run: EngineRun, entityName: string | null, parentGuid: string): EntityId | null {
  if (!entityName) return null;
  const resource = entityName === 'Engineer' ? run.world.getActiveResourceNr() : null;
  if (resource) return resource;
  const { instances, definitions } = run.state;
  for (const { own, chosen } of workLevels(instances, definitions.rootElements, parentGuid)) {
    const records = [...chosen.toReversed(), own].filter(isDefined);
    const known = records.filter((record) => record.entityName === entityName);
    if (known.length) return known.find((record) => !record.isOver)?.entityId ?? null;
    const call = records.find((record) => record.entityName === 'Task');
    if (entityName === 'Customer' && isDefined(call?.entityId))
      return (run.world.getRecord('Task', call.entityId)?.['CustomerNr'] as EntityId | undefined) || null;
  }
  return null;
}

/** The runs of a call that have begun and not ended. */
export function findOpenCalls(
  run: EngineRun,
  definition: ProcessDefinition,
  entityId: EntityId | null,
): ProcessInstance[] {
  return runsOn(run, definition, entityId).filter((process) => isOpenProcess(process, 'call-process'));
}

function findEarlier(
  run: EngineRun,
  definition: ProcessDefinition,
  parentGuid: string,
  entityId: EntityId | null,
): ProcessInstance | undefined {
  const isLeftOpen = (process: ProcessInstance) =>
    isOpenProcess(process, 'call-process') && !isAttachedProcess(run.state, process.guid);
  return runsOn(run, definition, entityId).findLast(
    (process) => process.parentGuid === parentGuid || isLeftOpen(process),
  );
}

/** A day is the same whoever it is about. */
function runsOn(
  { state }: EngineRun,
  { id, impl }: ProcessDefinition,
  entityId: EntityId | null,
): ProcessInstance[] {
  const isOnIt = (process: ProcessInstance) =>
    impl === 'root-process' || (entityId !== null && process.entityId === entityId);
  return processesIn(state.instances)
    .filter((process) => isProcess(process) || isSubProcess(process))
    .filter((process) => process.id === id && isOnIt(process));
}
