/*
 * Works out what a table cell shows, from the value in the record to its text and class name, and
 * which columns there are. The functions keep no state, and null or undefined stands for no value.
 */
import type { DataTableColumn, DataTableItem } from './data-table-column';

const actionsColumn = 'actionsColumn';

/** What a record says in a column, or null. */
export function valueByColumn(item: DataTableItem, { columnId, selectOptions }: DataTableColumn): unknown {
  // Only own properties count, so a column called 'toString' does not pick up the inherited
  // method.
  const value = Object.hasOwn(item, columnId) ? (item[columnId] ?? null) : null;
  if (value === null || !selectOptions) return value;
  // A value without a matching option gives null and not the raw value, which the formatting then
  // shows as a dash.
  return selectOptions.find((option) => option.value === value)?.label ?? null;
}

export function formatCellValue(value: unknown, yes: string, no: string): unknown {
  if (typeof value === 'boolean') return value ? yes : no;
  return value ?? '—';
}

export function getCellValueClassName(value: unknown): string {
  const type = typeof value;
  return type === 'boolean' || type === 'number' ? `data-table-value ${type}` : 'data-table-value';
}

export function getColumnIds(columns: readonly DataTableColumn[], withActions = false): string[] {
  const ids = columns.map(({ columnId }) => columnId);
  return withActions ? [...ids, actionsColumn] : ids;
}
