/*
 * Turns a material or service item into a table whose rows and columns are expressions. The kind
 * selects a fixed description with the source of the rows, the constants of the columns and the
 * keys that are known. Each child of the item is a column: a known key becomes an expression, any
 * other is skipped with a warning, and the rest keep their order.
 */
import type { TableItem } from '../../form/pell-form';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { emitExpression } from '../expressions/emit-expression';
import { negatedCondition } from '../expressions/references';
import type { TemplateElement } from '../template/template-element';

interface Table {
  readonly rows: string;
  readonly columns: string;
  /** By the key of the designer's column; the form can't show the others. */
  readonly columnFields: Readonly<Record<string, string>>;
}

/**
 * Keys count only within their kind: "1" is `bookingDisplayId` for material but `taskDisplayId`
 * for services.
 */
const tables: Readonly<Record<'material' | 'service', Table>> = {
  material: {
    rows: 'context.task.materialBookings',
    columns: 'constants.materialBookingColumns',
    columnFields: {
      '1': 'bookingDisplayId',
      '2': 'serialDisplayId',
      '3': 'materialDisplayId',
      '4': 'materialOrderDisplayId',
      '5': 'quantity',
      '8': 'taskDisplayId',
      '10': 'price',
      '11': 'date',
      '12': 'description',
      '13': 'unitSymbol',
    },
  },
  service: {
    rows: 'context.task.serviceBookings',
    columns: 'constants.serviceColumns',
    columnFields: {
      '1': 'taskDisplayId',
      '2': 'serviceDisplayId',
      '3': 'description',
      '4': 'plannedQuantity',
      '5': 'quantity',
      '6': 'price',
      '7': 'singlePrice',
      '8': 'duration',
      '9': 'unitSymbol',
      '10': 'billText',
      '11': 'date',
    },
  },
};

/** What was booked on the call: material or services. */
export function convertTable(
  kind: keyof typeof tables,
  item: TemplateElement,
  context: ReportConversionContext,
): TableItem {
  const { rows, columns, columnFields } = tables[kind];
  return {
    type: 'table',
    rows: emitExpression(rows, context),
    columns: item.children.flatMap((column) => {
      // Key "5" of a material table gives `constants.materialBookingColumns.quantity`. A column
      // without a key is looked up as an empty one, which neither record has.
      const field = columnFields[column.key ?? ''];
      if (field) return emitExpression(`${columns}.${field}`, context);
      context.addMessage(
        'warning',
        `Unknown or unsupported column key "${column.key}" for "${kind}" table, skipping.`,
        column,
      );
      return [];
    }),
    hidden: negatedCondition(item, 'visibleIf', context),
  };
}
