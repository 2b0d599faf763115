import { convertFields } from '../../core/conversion/convert-fields';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityRecord, EntitySlice } from '../../core/entities/entity-slice';
import { delay } from '../../core/utility/functions/functions';
import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import { describedSlice } from './described-slice';
import { type EntitiesStateModel, sliceOf } from './entities-state.model';

/** Milliseconds that converting may hold up the screen at a stretch. */
const longestStretch = 16;

/** The records as the store holds them. A type described without fields keeps its records as they come. */
export function convertItems(items: readonly EntityRecord[], slice: EntitySlice): readonly EntityRecord[] {
  return Object.keys(slice.fields).length ? items.map(converterOf(slice.fields)) : items;
}

/**
 * Converts the records of a large report in small portions, so that the screen goes on answering. The store
 * then takes the report at once and finds its records converted.
 */
export async function convertAhead(state: EntitiesStateModel, changes: EntityChangeSet): Promise<void> {
  let pause = performance.now() + longestStretch;
  for (const [name, { items = [], type }] of Object.entries(changes)) {
    const slice = sliceOf(state, name) ?? (type && describedSlice(type));
    if (!slice) continue;
    const convert = converterOf(slice.fields);
    for (const item of items) {
      convert(item);
      if (performance.now() < pause) continue;
      await delay(0);
      pause = performance.now() + longestStretch;
    }
  }
}

/** Remembers what it converted for as long as the received record is in use. */
const converterOf = memoizeByIdentity((fields: EntitySlice['fields']) =>
  memoizeByIdentity((item: EntityRecord): EntityRecord => convertFields(item, fields)),
);
