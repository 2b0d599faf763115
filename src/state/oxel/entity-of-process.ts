import { isEventSubProcess, isProcess, isSubProcess } from './definitions/element-kinds';
import { findElementDefinition } from './definitions/find-definition';
import { getMainEntity } from './definitions/main-entity';
import type { RootElements } from './definitions/workflow-definitions';
import type { ContextEntity, ProcessInstance } from './instances';

/** The record that a process works on. */
export function entityOfProcess(
  { id, impl, entityId }: ProcessInstance,
  rootElements: RootElements,
): ContextEntity | null {
  const definition = findElementDefinition(rootElements, id);
  const holdsProcess =
    definition && (isProcess(definition) || isSubProcess(definition) || isEventSubProcess(definition));
  const entityName = getMainEntity(impl, holdsProcess ? definition.configs : null);
  if (!entityName || (entityId == null && impl !== 'call-process')) return null;
  return { entityName, entityId: entityId ?? null };
}
