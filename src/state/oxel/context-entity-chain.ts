import { createSelector } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { selectActiveId } from '../entities/entities.selectors';
import { isEventSubProcess, isProcess, isSubProcess } from './definitions/element-kinds';
import { findElementDefinition } from './definitions/find-definition';
import { getMainEntity } from './definitions/main-entity';
import type { RootElements } from './definitions/workflow-definitions';
import type { ProcessInstance } from './instances';
import { selectProcessChain, selectRootElements } from './oxel.selectors';

/** The record that one level of the process chain works on. */
export interface ContextEntity {
  readonly entityName: string;
  /** Null in the process of a call that has none: the calls of the tour around it are not meant there. */
  readonly entityId: EntityId | null;
}

/** The records that the processes on the way to an instance work on, the outermost first. */
export function selectContextEntityChain(guid?: string | null) {
  return createSelector(
    [selectProcessChain(guid), selectRootElements, selectActiveId('Engineer')],
    (chain, rootElements, engineerId) => contextEntityChain(chain, rootElements, engineerId),
  );
}

export function contextEntityChain(
  chain: readonly ProcessInstance[],
  rootElements: RootElements,
  activeEngineerId: EntityId | null | undefined,
): ContextEntity[] {
  return chain.flatMap((process) => {
    const entityName = entityOfProcess(process, rootElements);
    // Whoever is logged in now counts, not whoever was when the root process started.
    const entityId = (process.impl === 'root-process' ? activeEngineerId : null) ?? process.entityId;
    const isWithoutCall = process.impl === 'call-process' && entityId == null;
    return entityName && (entityId != null || isWithoutCall)
      ? [{ entityName, entityId: entityId ?? null }]
      : [];
  });
}

function entityOfProcess(process: ProcessInstance, rootElements: RootElements): string | null {
  const definition = findElementDefinition(rootElements, process.id);
  const holdsProcess =
    definition && (isProcess(definition) || isSubProcess(definition) || isEventSubProcess(definition));
  return getMainEntity(process.impl, holdsProcess ? definition.configs : null);
}
