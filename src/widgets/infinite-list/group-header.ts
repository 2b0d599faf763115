/**
 * The label of the group that an item opens, or null where it goes on with the one above. Items without a label never
 * open a group, except that the first item opens one in any case: the empty text stands for a group without a name.
 */
export function groupHeader<Item>(
  items: readonly Item[],
  index: number,
  labelOf: (item: Item) => string,
): string | null {
  const label = labelOf(items[index]);
  if (index === 0) return label || '';
  return label && label !== labelOf(items[index - 1]) ? label : null;
}
