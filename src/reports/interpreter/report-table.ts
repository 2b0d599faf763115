import { isExpression } from '../form/expression';
import type { TableItem } from '../form/pell-form';

/** The elements of a layout that show what was booked on a call. */
export enum ReportTableElementType {
  MaterialTable = 'materialTable',
  ServiceTable = 'serviceTable',
}

interface ReportTable {
  readonly type: ReportTableElementType;
  readonly title: string;
  readonly columnKey: string;
  /** The element's names of the columns by those that forms write. */
  readonly columns: Readonly<Record<string, string>>;
}

/** By the last name of the expression for the rows. */
const tables: Readonly<Record<string, ReportTable>> = {
  materialBookings: {
    type: ReportTableElementType.MaterialTable,
    title: 'customer_report_data_table_booked_materials',
    columnKey: 'materialTableColumn',
    columns: {
      bookingDisplayId: 'bookingId',
      taskDisplayId: 'callId',
      date: 'date',
      materialDisplayId: 'materialId',
      materialOrderDisplayId: 'orderId',
      price: 'price',
      quantity: 'quantity',
      serialDisplayId: 'serialId',
      description: 'title',
      unitSymbol: 'unit',
    },
  },
  serviceBookings: {
    type: ReportTableElementType.ServiceTable,
    title: 'customer_report_data_table_booked_services',
    columnKey: 'serviceTableColumn',
    columns: Object.fromEntries(
      [
        'billText',
        'date',
        'description',
        'duration',
        'plannedQuantity',
        'price',
        'quantity',
        'serviceDisplayId',
        'singlePrice',
        'taskDisplayId',
        'unitSymbol',
      ].map((name) => [name, name]),
    ),
  },
};

export interface ShownTable {
  readonly type: ReportTableElementType;
  readonly config: {
    readonly columns: readonly Readonly<Record<string, string>>[];
    readonly title: string;
  };
}

/** The table that the item stands for, or what is wrong with the item. */
export function readTable({ rows, columns }: TableItem): ShownTable | 'rows' | 'columns' {
  const rowsName = isExpression(rows) ? lastNameOf(rows) : '';
  if (!Object.hasOwn(tables, rowsName)) return 'rows';
  if (!Array.isArray(columns) || !columns.every(isExpression)) return 'columns';
  const { type, title, columnKey, columns: known } = tables[rowsName];
  const names = columns.map(lastNameOf).filter((name) => Object.hasOwn(known, name));
  return { type, config: { columns: names.map((name) => ({ [columnKey]: known[name] })), title } };
}

function lastNameOf(path: string): string {
  return path.slice(path.lastIndexOf('.') + 1);
}
