import type { EntityId } from '../../core/entities/entity-slice';
import type { EntitySlices } from '../../core/entities/relations/entity-group';
import { findReference } from '../../core/entities/relations/find-lookup-pair';
import { findRelationPath } from '../../core/entities/relations/find-relation-path';
import { recordsWith } from '../../core/entities/relations/record-index';
import { isDefined } from '../../core/utility/values/type-tests';
import type { ContextEntity } from '../../state/oxel/instances';
import type { Surroundings } from './surroundings';

export interface ResolvedEntityContext {
  /** The types that lead from where the lookup starts to the wanted one. */
  readonly path: readonly string[];
  /** The record to start from, null for none; all records where the list is empty. */
  readonly id: readonly (EntityId | null)[];
}

/**
 * Finds the record of a type that a step means. The nearest level that knows one decides: the record that the process
 * works on, or one that it names, such as the customer of a call; then one that was chosen there, or that such a one
 * names; then what hangs on them, such as the services of a call.
 *
 * Whoever is logged in drives, whoever was planned, and is the engineer where no tour names one.
 */
export function findRecordAt(
  entityName: string,
  { levels, technician, slices }: Surroundings,
  cutAtEntity = true,
): ResolvedEntityContext {
  const himself = technician.find((record) => record.entityName === entityName);
  if (himself && entityName === 'Driver') return { path: [entityName], id: [himself.entityId] };

  let unnamed: ResolvedEntityContext | null = null;
  for (const { own, chosen: all } of levels) {
    // A call that was chosen inside another one is for its own process.
    const chosen = all.filter((record) => record.entityName !== own?.entityName);
    let ofProcess: ResolvedEntityContext | null = null;
    let ofChosen: ResolvedEntityContext | null = null;
    const latestFirst = chosen.toReversed();
    // The day is the technician's own, but the tour that he has chosen in it may be that of a van.
    const records = entityName === 'Engineer' ? [...latestFirst, own] : [own, ...latestFirst];
    for (const record of records.filter(isDefined)) {
      const { entityName: start, entityId } = record;
      if (start === entityName) return { path: [entityName], id: [entityId] };
      const way = findRelationPath(start, entityName, cutAtEntity);
      const found = { path: way.length ? way : [start, entityName], id: [entityId] };
      // What one call lacks is not to be had of another.
      if (unnamed && found.path.includes(unnamed.path[0])) continue;
      const isNamed = namesRecord(record, entityName, slices);
      if (isNamed) return found;
      if (isNamed === false) unnamed ??= found;
      else if (way.length && record === own) ofProcess = found;
      else if (way.length) ofChosen ??= found;
    }
    // The call that was chosen in a tour, not all the others of that tour.
    const hanging = ofChosen ?? ofProcess;
    if (hanging) return hanging;
  }
  return himself
    ? { path: [entityName], id: [himself.entityId] }
    : (unnamed ?? { path: [entityName], id: [] });
}

/** Null where records of its type have no field for that. In the process of a call that has none, none is named. */
function namesRecord(
  { entityName: holder, entityId }: ContextEntity,
  entityName: string,
  slices: EntitySlices,
): boolean | null {
  const reference = isFoundByName(holder, entityName) ? findReference(slices, holder, entityName) : null;
  if (!reference) return null;
  if (entityId === null) return true;
  const value = slices[holder]?.entities[entityId]?.[reference.field];
  const others = slices[entityName]?.entities ?? {};
  return Boolean(value) || recordsWith(others, reference.lookupProp, value).length > 0;
}

/** On which call and tour somebody works, and for whom, is not for a customer or a booking to say. */
function isFoundByName(holder: string, entityName: string): boolean {
  if (entityName === 'Engineer') return holder === 'TourData';
  return entityName !== 'Task' && entityName !== 'TourData';
}
