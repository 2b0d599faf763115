import type { EntityId } from '../../core/entities/entity-slice';
import { findRelationPath } from '../../core/entities/relations/find-relation-path';
import { isDefined } from '../../core/utility/values/type-tests';
import type { ContextEntity } from '../../state/oxel/context-entity-chain';

/** Where records are looked for. */
export interface EntitySelectorContext {
  /** The process instance whose records count; without one, that of the screen. */
  readonly parentGuid?: string;
  /** A record chosen on the screen comes before those of the processes. */
  readonly selectedEntityName?: string;
  readonly selectedEntityId?: EntityId | null;
  /** Asks for the whole list, where a process stands for one record of it. */
  readonly resolveList?: boolean;
}

export interface ResolvedEntityContext {
  /** The types that lead from where the lookup starts to the wanted one. */
  readonly path: readonly string[];
  /** The record to start from, null for none; all records where the list is empty. */
  readonly id: readonly (EntityId | null)[];
}

/**
 * Finds where the records of a type belong to: the record chosen on the screen, or that of the innermost process
 * from which a path leads to them. `chain` has the records of the processes, the outermost first.
 */
export function resolveEntityContext(
  entityName: string,
  { selectedEntityName, selectedEntityId, resolveList }: EntitySelectorContext,
  chain: readonly ContextEntity[],
  cutAtEntity = true,
): ResolvedEntityContext {
  const pathFrom = (start: string) => findRelationPath(start, entityName, cutAtEntity);

  const selected = selectedEntityName === entityName ? [entityName] : pathFrom(selectedEntityName ?? '');
  if (selectedEntityName && selected.length) return { path: selected, id: listOf(selectedEntityId) };

  let missing: string | undefined;
  for (const { entityName: start, entityId } of chain.toReversed()) {
    if (resolveList && start === entityName) continue;
    const path = start === entityName ? [entityName] : pathFrom(start);
    if (entityId === null && start !== entityName) missing = start;
    else if (path.length) return { path, id: [missing && path.includes(missing) ? null : entityId] };
  }
  return { path: [entityName], id: [] };
}

function listOf(id: EntityId | null | undefined): EntityId[] {
  return isDefined(id) ? [id] : [];
}
