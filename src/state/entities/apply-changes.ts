import type { EntityChange, EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntitySlice } from '../../core/entities/entity-slice';
import { convertItems } from './convert-items';
import { describedSlice } from './described-slice';
import { type EntitiesStateModel, sliceOf } from './entities-state.model';
import { removeRecords, storeRecords } from './slice-operators';

/**
 * The store with everything that the database reports. A type unknown so far gets its slice when the report
 * describes it, and is passed over when it does not.
 */
export function applyChanges(state: EntitiesStateModel, changes: EntityChangeSet): EntitiesStateModel {
  const changed = Object.entries(changes).flatMap(([name, change]) => {
    const slice = sliceOf(state, name);
    const next = applyChange(slice ?? (change.type ? describedSlice(change.type) : null), change);
    return next && next !== slice ? [[name, next] as const] : [];
  });
  return changed.length ? { ...state, ...Object.fromEntries(changed) } : state;
}

/** Removal comes first: a record that is both deleted and sent anew is there afterwards. */
function applyChange(slice: EntitySlice | null, { deletedKeys, items }: EntityChange): EntitySlice | null {
  if (!slice) return null;
  const kept = deletedKeys?.length ? removeRecords(slice, deletedKeys) : slice;
  return items?.length ? storeRecords(kept, convertItems(items, slice)) : kept;
}
