import { convertFields } from '../../core/conversion/convert-fields';
import type { NamedChange } from '../../core/entities/entity-changes';
import type { EntityRecord, EntitySlice } from '../../core/entities/entity-slice';
import { giveWay } from '../../core/utility/functions/give-way';
import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import { isEmptyObject } from '../../core/utility/records/records';
import { describedSlice } from './described-slice';
import { type EntitiesStateModel, sliceOf } from './entities-state.model';

/** Milliseconds that converting may hold up the screen at a stretch. */
const longestStretch = 16;

/** The records as the store holds them. A type described without fields keeps its records as they come. */
export function convertItems(items: readonly EntityRecord[], slice: EntitySlice): readonly EntityRecord[] {
  return items.map(converterFor(slice));
}

/**
 * Converts the records of a large report a few at a time, so that the screen goes on answering. The store then takes
 * them as they are.
 */
export async function convertAhead(
  state: EntitiesStateModel,
  changes: readonly NamedChange[],
): Promise<NamedChange[]> {
  const converted: NamedChange[] = [];
  let pause = performance.now() + longestStretch;
  for (const [name, change] of changes) {
    const convert = converterFor(sliceOf(state, name) ?? (change.type && describedSlice(change.type)));
    const items: EntityRecord[] = [];
    for (const item of change.items ?? []) {
      items.push(convert(item));
      if (performance.now() < pause) continue;
      await giveWay();
      pause = performance.now() + longestStretch;
    }
    converted.push([name, { ...change, items }]);
  }
  return converted;
}

type Converter = (item: EntityRecord) => EntityRecord;

function converterFor(slice: EntitySlice | undefined): Converter {
  return slice && !isEmptyObject(slice.fields) ? converterOf(slice.fields) : (item) => item;
}

/** Knows its own work again and leaves it as it is. */
const converterOf = memoizeByIdentity((fields: EntitySlice['fields']): Converter => {
  const converted = new WeakSet<EntityRecord>();
  return (item) => {
    if (converted.has(item)) return item;
    const record = convertFields(item, fields);
    converted.add(record);
    return record;
  };
});
