import { type CallListItem, isPauseItem } from './call-list-item';
import { isDone } from './find-call-list-items';

/** Opens an item for work, or a pause to be started, in place. What is done stays closed. */
export function enableItem(item: CallListItem | null | undefined): void {
  if (!item || isDone(item)) return;
  item.readonly = false;
  if (isPauseItem(item)) item.disabled = false;
}

export function enableAllItems(items: readonly CallListItem[]): void {
  items.forEach(enableItem);
}

/** Opens the calls of one task type, and all pauses. */
export function enableItemsOfTaskType(
  items: readonly CallListItem[],
  taskTypeId: string | null | undefined,
): void {
  if (!taskTypeId) return;
  const isWanted = (item: CallListItem) =>
    isPauseItem(item) || (item.Type === 'task' && item.TaskType?.ID === taskTypeId);
  items.filter(isWanted).forEach(enableItem);
}

/** Opens the calls at the same place as the next open one, and all pauses. */
export function enableItemsOfFirstNetId(items: readonly CallListItem[]): void {
  let netId: number | undefined;
  for (const item of items) {
    if (isPauseItem(item)) {
      enableItem(item);
      continue;
    }
    const ownNetId = netIdOf(item);
    if (!ownNetId) continue;
    if (netId === undefined && !isDone(item) && !item.disabled) netId = ownNetId;
    if (ownNetId === netId) enableItem(item);
  }
}

/** Nothing for what is no call. */
function netIdOf({ data }: CallListItem): number | undefined {
  return 'GeoNID' in data && data.Nr ? data.GeoNID : undefined;
}
