import type { EntityId, EntityRecord, EntitySlice } from '../../core/entities/entity-slice';
import { asArray } from '../../core/utility/records/lists';
import { setOwn } from '../../core/utility/records/set-own';

/** Stores records whole. A record that is there already keeps its place; one without an id has none. */
export function storeRecords(slice: EntitySlice, records: readonly EntityRecord[]): EntitySlice {
  const entities = { ...slice.entities };
  const ids = [...slice.ids];
  for (const record of records) {
    const id = record[slice.idField] as EntityId | null | undefined;
    if (id === null || id === undefined) continue;
    if (!Object.hasOwn(entities, id)) ids.push(id);
    setOwn(entities, id, record);
  }
  return { ...slice, entities, ids };
}

/** Removes the records of these ids, be they numbers or their texts, and lets go of an active one. */
export function removeRecords(slice: EntitySlice, ids: EntityId | readonly EntityId[]): EntitySlice {
  const removed = new Set(asArray(ids).map(String));
  const isRemoved = (id: EntityId | null) => id !== null && removed.has(String(id));
  const held = [...removed].filter((id) => Object.hasOwn(slice.entities, id));
  const activeId = isRemoved(slice.activeId) ? null : slice.activeId;
  if (!held.length) return activeId === slice.activeId ? slice : { ...slice, activeId };

  const entities = { ...slice.entities };
  for (const id of held) delete entities[id];
  return { ...slice, entities, activeId, ids: slice.ids.filter((id) => !isRemoved(id)) };
}

/** Lays the fields over the records that are there; other ids are passed over. */
export function updateRecords(
  slice: EntitySlice,
  ids: EntityId | readonly EntityId[],
  data: EntityRecord,
): EntitySlice {
  const held = asArray(ids).filter((id) => Object.hasOwn(slice.entities, id));
  if (!held.length) return slice;
  const entities = { ...slice.entities };
  for (const id of held) setOwn(entities, id, { ...entities[id], ...data });
  return { ...slice, entities };
}
