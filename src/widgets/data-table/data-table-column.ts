export type DataTableItem = Readonly<Record<string, unknown>>;

export interface DataTableColumn {
  /** The field of the records that the column shows. */
  readonly columnId: string;
  /** Translation key of the heading; without one the id stands for it. */
  readonly title?: string;
  /** The values are shown by these labels. */
  readonly selectOptions?: readonly { readonly value: unknown; readonly label: string }[];
}

export interface DataTableAction {
  readonly icon?: string;
  /** The key of a text in the table's head; the text itself in the menu of a row. */
  readonly label: string;
  readonly id?: string;
}

export interface DataTableActionEvent {
  readonly item: DataTableItem;
  readonly action: DataTableAction;
  /** Where the record stands in the list. */
  readonly index: number;
}

export type DataTableAppearance = 'list' | 'table';
