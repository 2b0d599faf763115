import type { DataTableAppearance, DataTableColumn, DataTableItem } from './data-table-column';

export interface DataTableRow {
  readonly item: DataTableItem;
  /** Where the record stands in the list. */
  readonly index: number;
}

/** What is drawn at a time, and left alone by everything that happens elsewhere in a long table. */
export const blockSize = 10;

/** Pixels of a card: around its lines, and for each of them. */
const cardPadding = 20;
const cardLine = 24;
const tableRow = 48;

export function inBlocks(items: readonly DataTableItem[]): readonly (readonly DataTableRow[])[] {
  const rows = items.map((item, index) => ({ item, index }));
  return Array.from({ length: Math.ceil(rows.length / blockSize) }, (_, at) =>
    rows.slice(at * blockSize, (at + 1) * blockSize),
  );
}

/** At least: long texts take more. */
export function rowHeight(appearance: DataTableAppearance, columns: readonly DataTableColumn[]): number {
  return appearance === 'list' ? cardPadding + cardLine * columns.length : tableRow;
}
