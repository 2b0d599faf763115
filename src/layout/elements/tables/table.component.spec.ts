import { setDateLocale } from '../../../core/dates/date-locale';
import { DataTableComponent } from '../../../widgets/data-table/data-table.component';
import { LayoutWorld, part, ShownLayout, templateOf } from '../../shown-layout.fixture';

let world: LayoutWorld;
beforeAll(() => setDateLocale('en'));
beforeEach(() => (world = new LayoutWorld()));

async function tableOf(kind: 'materialTableColumn' | 'serviceTableColumn', ...columns: string[]) {
  const config = { title: 'Booked', columns: columns.map((column) => ({ [kind]: column })) };
  const layout = await new ShownLayout(
    templateOf({ elements: [part('materialTable', 'x', config)] }),
  ).settle();
  const table = layout.component(DataTableComponent);
  return {
    titles: table.columns().map(({ title }) => title),
    rows: table.items().map((item) => columns.map((column) => item[column])),
    noItems: table.noItemsLabel(),
  };
}

it('shows the materials of the call, also those whose master record is missing', async () => {
  world.store('Task', { Nr: 17, Id: 'S-17' }, { Nr: 18 });
  world.store(
    'MaterialMaster',
    { NR: 5, Name: 'MS 44', Text: 'Mechanical seal', Unit: 'pcs' },
    { NR: 7, Name: 'Leak spray', Text: '', Unit: 'can' },
  );
  const booking = { TaskNr: 17, Quantity: 2, FromType: 3, ToType: 7, ModifDate: new Date(2024, 4, 2, 9) };
  world.store(
    'MaterialPosting',
    { NR: 1, MaterialMaster: 5, ...booking },
    { NR: 2, MaterialMaster: 6, ...booking, Quantity: 1 },
    { NR: 3, MaterialMaster: 5, ...booking, TaskNr: 18 },
    { NR: 4, MaterialMaster: 7, ...booking },
    { NR: -1, MaterialMaster: 5, ...booking, Quantity: 0 },
  );
  const table = await tableOf(
    'materialTableColumn',
    'title',
    'quantity',
    'unit',
    'date',
    'source',
    'destination',
    'odd',
  );
  const party = (name: string) => `oxel_enum_material_table_type_${name}`;
  expect(table.titles.slice(0, 2)).toEqual([
    'material_bookings_table_column_title',
    'material_bookings_table_column_quantity',
  ]);
  expect(table.rows).toEqual([
    ['Mechanical seal', 2, 'pcs', expect.stringContaining('24'), party('store'), party('task'), undefined],
    [null, 1, null, expect.anything(), party('store'), party('task'), undefined],
    ['Leak spray', 2, 'can', expect.anything(), party('store'), party('task'), undefined],
  ]);
});

it('reckons minutes and prices of services, without those that were taken back or that nobody knows', async () => {
  world.store('Task', { Nr: 17 });
  world.store('SCService', { NR: 5, Name: 'Inspection' }, { NR: 7, Name: 'Cleaning' });
  const booking = { TaskNr: 17, DurationSeconds: 90, Price: 12.5, ActualAmount: 3 };
  world.store(
    'SCService2Call',
    { NR: 1, ServiceNr: 5, ...booking },
    { NR: 2, ServiceNr: 6, ...booking },
    { NR: 3, ServiceNr: 7, ...booking, PlannedAmount: 0, ActualAmount: 0 },
  );
  const { rows } = await tableOf('serviceTableColumn', 'description', 'duration', 'price', 'singlePrice');
  expect(rows).toEqual([['Inspection', 1.5, 37.5, 12.5]]);
});

it('is empty without a call, whatever was booked on others', async () => {
  world.store('MaterialPosting', { NR: 1, TaskNr: 17 });
  const { rows, noItems } = await tableOf('materialTableColumn', 'title');
  expect([rows, noItems]).toEqual([[], 'customer_report_data_table_no_booked_materials']);
});
