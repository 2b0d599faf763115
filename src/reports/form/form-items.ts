import { isPlainObject } from '../../core/utility/values/type-tests';
import type { GroupItem, ListInput, PellForm, PellFormItem } from './pell-form';

export interface PlacedItem {
  readonly item: PellFormItem;
  /** Counted from 1. */
  readonly page: number;
}

/** The items of a form in their order, those of groups in the place of the group. */
export function itemsIn(form: PellForm): readonly PlacedItem[] {
  return form.pages.flatMap((page, at) =>
    membersOf(page)
      .flatMap((item) => (item.type === 'group' ? membersOf(item) : item))
      .map((item) => ({ item, page: at + 1 })),
  );
}

/** What one entry of a list is made of. */
export function entryItemsOf({ itemTemplate }: ListInput, { templates }: PellForm): readonly PellFormItem[] {
  const template = typeof itemTemplate === 'string' ? templates?.[itemTemplate] : itemTemplate;
  if (!isPlainObject(template)) return [];
  return template.type === 'group' ? membersOf(template as GroupItem) : [template as PellFormItem];
}

/** What a page or a group holds: a server may leave an empty list out. */
export function membersOf({ items }: Pick<GroupItem, 'items'>): readonly PellFormItem[] {
  return items ?? [];
}
