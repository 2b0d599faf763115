import { formatWithLocale } from '../../../core/dates/date-texts';
import { SecondsPer } from '../../../core/dates/time-units';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { roundTo } from '../../../core/utility/values/numbers';
import { isDefined } from '../../../core/utility/values/type-tests';

/** What was booked on a call: the records behind a row, and what each column shows of them. */
export interface BookedTable {
  readonly path: readonly string[];
  /** Makes a row; what comes after it on the path may be missing. */
  readonly rowEntity: string;
  readonly noItemsLabel: string;
  readonly columns: Readonly<Record<string, BookedColumn>>;
}

interface BookedColumn {
  readonly title: string;
  readonly valueIn: (group: EntityGroup) => unknown;
  /** The value is a translation key. */
  readonly isKey?: boolean;
}

/** The parties of a booking, by their numbers. */
const parties = [
  'none',
  'engineer',
  'customer',
  'store',
  'depot',
  'material_master',
  'material_group',
  'task',
  'order',
  'posting',
  'user',
].map((party) => `oxel_enum_material_table_type_${party}`);

const ofMaterials = (title: string, valueIn: BookedColumn['valueIn'], isKey = false): BookedColumn => ({
  title: `material_bookings_table_column_${title}`,
  valueIn,
  isKey,
});
const ofServices = (title: string, valueIn: BookedColumn['valueIn']): BookedColumn => ({
  title: `service_bookings_table_column_${title}`,
  valueIn,
});

export const materialTable: BookedTable = {
  path: ['Task', 'MaterialPosting', 'MaterialMaster', 'MaterialGroup'],
  rowEntity: 'MaterialPosting',
  noItemsLabel: 'customer_report_data_table_no_booked_materials',
  columns: {
    bookingId: ofMaterials('booking_id', ({ MaterialPosting }) => MaterialPosting?.ID),
    callId: ofMaterials('callid', ({ Task }) => Task?.Id),
    date: ofMaterials('date', ({ MaterialPosting }) => MaterialPosting?.ModifDate),
    destination: ofMaterials(
      'destination',
      ({ MaterialPosting }) => parties[MaterialPosting?.ToType ?? -1],
      true,
    ),
    masterDataName: ofMaterials('material_name', ({ MaterialMaster }) => MaterialMaster?.Name),
    materialId: ofMaterials('material_id', ({ MaterialMaster }) => MaterialMaster?.ID),
    orderId: ofMaterials('order_id', ({ MaterialPosting }) => MaterialPosting?.OrderNr),
    price: ofMaterials('price', ({ MaterialMaster }) => MaterialMaster?.Price),
    quantity: ofMaterials('quantity', ({ MaterialPosting }) => MaterialPosting?.Quantity),
    serialId: ofMaterials('serial_id', ({ MaterialPosting }) => MaterialPosting?.SerialNo),
    source: ofMaterials('source', ({ MaterialPosting }) => parties[MaterialPosting?.FromType ?? -1], true),
    // Many a material has no more than its name.
    title: ofMaterials('title', ({ MaterialMaster }) => MaterialMaster?.Text || MaterialMaster?.Name),
    unit: ofMaterials('unit', ({ MaterialMaster }) => MaterialMaster?.Unit),
  },
};

export const serviceTable: BookedTable = {
  path: ['Task', 'SCService2Call', 'SCService', 'SCServiceGroup'],
  rowEntity: 'SCService',
  noItemsLabel: 'customer_report_data_table_no_booked_services',
  columns: {
    billText: ofServices('bill_text', ({ SCService }) => SCService?.BillText),
    date: ofServices('date', ({ SCService2Call }) => SCService2Call?.Stop),
    description: ofServices('description', ({ SCService }) => SCService?.Name),
    duration: ofServices('duration', ({ SCService2Call }) => minutesIn(SCService2Call?.DurationSeconds)),
    plannedQuantity: ofServices('planned_quantity', ({ SCService2Call }) => SCService2Call?.PlannedAmount),
    price: ofServices('price', ({ SCService2Call }) =>
      product(SCService2Call?.Price, SCService2Call?.ActualAmount),
    ),
    quantity: ofServices('quantity', ({ SCService2Call }) => SCService2Call?.ActualAmount),
    serviceDisplayId: ofServices('service_display_id', ({ SCService }) => SCService?.Id),
    singlePrice: ofServices('single_price', ({ SCService2Call }) => SCService2Call?.Price),
    taskDisplayId: ofServices('task_display_id', ({ Task }) => Task?.Id),
    unitSymbol: ofServices('unit_symbol', ({ SCService }) => SCService?.Unit),
  },
};

/** What the technician took back leaves a booking of nothing, which is not for the customer to sign. */
export function isBooked({ MaterialPosting, SCService2Call: service }: EntityGroup): boolean {
  return service ? Boolean(service.PlannedAmount || service.ActualAmount) : MaterialPosting?.Quantity !== 0;
}

/** A row's values by column. */
export function rowOf(
  { columns }: BookedTable,
  group: EntityGroup,
  translate: (key: string) => string,
): Readonly<Record<string, unknown>> {
  return Object.fromEntries(
    Object.entries(columns).map(([name, { valueIn, isKey }]) => {
      const value = valueIn(group) ?? null;
      if (value instanceof Date) return [name, formatWithLocale(value, 'P') || null];
      return [name, isKey && value !== null ? translate(String(value)) : value];
    }),
  );
}

function minutesIn(seconds: number | null | undefined): number | null {
  return isDefined(seconds) ? roundTo(seconds / SecondsPer.minute) : null;
}

function product(price: number | null | undefined, amount: number | null | undefined): number | null {
  return isDefined(price) && isDefined(amount) ? roundTo(price * amount) : null;
}
