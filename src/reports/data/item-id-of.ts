import { normalizeItemId } from '../compiler/template/item-ids';

/**
 * The id of the input whose value a row holds, by the name of the row. Servers cut blanks off names: one that isn't known
 * as it stands is taken for the one that it is like.
 */
export function itemIdOf(name: string, itemIds: ReadonlyMap<string, string>): string {
  return itemIds.get(name) ?? normalizeItemId(name);
}
