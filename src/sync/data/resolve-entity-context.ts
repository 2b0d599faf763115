import type { EntityId } from '../../core/entities/entity-slice';
import { findRelationPath } from '../../core/entities/relations/find-relation-path';
import { isDefined } from '../../core/utility/values/type-tests';
import type { WorkLevel } from '../../state/oxel/work-levels';
import { findRecordAt, type ResolvedEntityContext } from './find-record-at';
import type { Surroundings } from './surroundings';

/** Where records are looked for. */
export interface EntitySelectorContext {
  /** The process instance whose records count; without one, that of the screen. */
  readonly parentGuid?: string;
  /** A record chosen on the screen comes before those of the processes. */
  readonly selectedEntityName?: string;
  readonly selectedEntityId?: EntityId | null;
  /** Asks for the whole list, where a step means one record of it. */
  readonly resolveList?: boolean;
}

/** Finds the record of a type that a lookup means, or the list that it asks for. */
export function resolveEntityContext(
  entityName: string,
  context: EntitySelectorContext,
  around: Surroundings,
  cutAtEntity = true,
): ResolvedEntityContext {
  const { selectedEntityName, selectedEntityId, resolveList } = context;
  if (!resolveList && selectedEntityName && isDefined(selectedEntityId)) {
    const own = { entityName: selectedEntityName, entityId: selectedEntityId };
    const selected = { levels: [{ own, chosen: [] }], technician: [], slices: around.slices };
    const found = findRecordAt(entityName, selected, cutAtEntity);
    return found.id.length ? found : findRecordAt(entityName, around, cutAtEntity);
  }
  return (
    findSelected(entityName, context, cutAtEntity) ??
    (resolveList
      ? findList(entityName, around.levels, cutAtEntity)
      : findRecordAt(entityName, around, cutAtEntity))
  );
}

/** What the record chosen on the screen stands for or leads to; without a number all of its type. */
function findSelected(
  entityName: string,
  { selectedEntityName, selectedEntityId }: EntitySelectorContext,
  cutAtEntity: boolean,
): ResolvedEntityContext | null {
  if (!selectedEntityName) return null;
  const isIt = selectedEntityName === entityName;
  const path = isIt ? [entityName] : findRelationPath(selectedEntityName, entityName, cutAtEntity);
  return path.length ? { path, id: isDefined(selectedEntityId) ? [selectedEntityId] : [] } : null;
}

/** Finds the list that a process belongs to, such as the calls of the tour around a call. */
function findList(
  entityName: string,
  levels: readonly WorkLevel[],
  cutAtEntity: boolean,
): ResolvedEntityContext {
  let missing: string | undefined;
  for (const { entityName: start, entityId } of levels.flatMap(({ own }) => own ?? [])) {
    if (start === entityName) continue;
    const path = findRelationPath(start, entityName, cutAtEntity);
    if (entityId === null) missing = start;
    else if (path.length) return { path, id: [missing && path.includes(missing) ? null : entityId] };
  }
  return { path: [entityName], id: [] };
}
