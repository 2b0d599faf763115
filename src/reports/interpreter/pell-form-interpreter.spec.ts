/*
 * Runs small forms through the interpreter with a real parser and checks the fieldsets and
 * elements that come out. The parser's context and constants are empty, so expressions here can
 * use only literals and what a test hands to evaluate. Complaints about items that can't be shown
 * gather in one shared array, which is emptied before each test.
 */
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { PellFormParser } from '../expressions/pell-form-parser';
import type { PellForm, PellFormItem } from '../form/pell-form';
import { PellFormInterpreter } from './pell-form-interpreter';

const callReport = EnumReportType.enumreporttype_call_report;
const customerReport = EnumReportType.enumreporttype_customer_report;
const complaints: string[] = [];
const parser = new PellFormParser({ context: {}, constants: {} }, () => 'en-GB');

beforeEach(() => (complaints.length = 0));

function fieldsetsOf(form: Pick<PellForm, 'pages' | 'templates'>, type = callReport) {
  const interpreter = new PellFormInterpreter(type, parser, { title: '', ...form }, (text) =>
    complaints.push(text),
  );
  return interpreter.createFieldSets();
}

/** The element of the only item. */
const elementOf = (item: object, type = callReport) =>
  fieldsetsOf({ pages: [{ title: '', items: [item as PellFormItem] }] }, type)[0].elements[0];

const text = { type: 'text', text: 'T' } as const;
const input = (id: string) => ({ type: 'textInput', id }) as const;

it('puts groups into fieldsets of their own, over the bounds of pages', () => {
  const group = { type: 'group', title: 'G', items: [input('b'), input('c')] } as const;
  const fieldsets = fieldsetsOf({
    pages: [
      { title: '1', items: [text, input('a')] },
      { title: '2', items: [group, group, { type: 'separator' }] },
    ],
  });
  // Five items make four runs: the text and 'a' share one, each group is alone even though the two
  // are neighbours, and the separator after them starts anew.
  expect(fieldsets.map(({ type, config, elements }) => [type, config.caption, elements.length])).toEqual([
    ['blank', undefined, 2],
    ['details', 'G', 2],
    ['details', 'G', 2],
    ['blank', undefined, 1],
  ]);
  // Without items no fieldset arises, not even an empty blank one.
  expect(fieldsetsOf({ pages: [] })).toEqual([]);
});

// A default of '=2 * 3' arrives as the text '6' while min stays the number 6. '9:30' lacks the
// leading zero and a bare date lacks its time, so neither gives a preset. The checkbox is required
// because its message for the value false is 'No' rather than null.
it.each([
  [
    { type: 'numberInput', defaultValue: '=2 * 3', min: 6 },
    { inputType: 'number', initialValue: '6', min: 6 },
  ],
  [{ type: 'numberInput', defaultValue: "='123.456'" }, { initialValue: '123.456' }],
  [
    { type: 'dateInput', defaultValue: "='2024-05-01T09:30'" },
    { inputType: 'date', initialValue: '2024-05-01' },
  ],
  [
    { type: 'timeInput', defaultValue: '2024-05-01T09:30' },
    { inputType: 'time', initialValue: '09:30' },
  ],
  [{ type: 'timeInput', defaultValue: '9:30' }, { initialValue: undefined }],
  [
    { type: 'dateTimeInput', defaultValue: '2024-05-01', max: '2024-05-01T09:30' },
    { initialValue: undefined, maxDateTime: '2024-05-01T09:30' },
  ],
  [
    { type: 'textInput', useBarcodeScanner: true, label: "='=' + 5" },
    { scannable: true, label: '=5', required: false },
  ],
  [
    { type: 'checkboxInput', errorMessage: "=if value == true then null else 'No'" },
    { required: true, checked: false },
  ],
  [{ type: 'signatureInput' }, { required: false }],
  [
    { type: 'selectInput', options: ['=1 + 1', { value: null, text: 'x' }, { value: 'b' }, 5] },
    {
      options: [
        { value: '2', label: '2' },
        { value: 'b', label: 'b' },
      ],
    },
  ],
])('configures %j', (item, expected) => {
  const { id, outputId, config } = elementOf({ id: 'F', ...item });
  expect([id, outputId]).toEqual(['F', 'F']);
  // Expected entries are laid over the actual config, so only the named keys are compared; an
  // expected undefined still fails if the config holds a value.
  expect(config).toEqual({ ...config, ...expected });
});

it('keeps what depends on the input as expressions', () => {
  const { config, compiled } = elementOf({
    type: 'numberInput',
    id: 'F',
    hidden: '=values.a == 1',
    max: '=values.a',
    errorMessage: "=if value == 5 then null else 'No'",
  });
  const hideIf = config.hideIf as { evaluate(context: object): unknown };
  expect([hideIf.evaluate({ values: { a: 1 } }), hideIf.evaluate({ values: { a: 2 } })]).toEqual([
    true,
    false,
  ]);
  // The limit is computed from the context handed over at this moment, so a later change of a
  // moves it.
  expect(compiled!['max']!.evaluate({ values: { a: 9 } })).toBe(9);
  expect(compiled!['errorMessage']!.evaluate({ value: 4 })).toBe('No');
});

it('hides checkboxes, and has customers sign what they get', () => {
  const hidden = elementOf({ type: 'checkboxInput', id: 'F', hidden: true }).config.hideIf;
  expect(hidden).toMatchObject({ isConstant: true });
  // The item isn't mandatory; the type of the report alone makes the signature required.
  expect(elementOf({ type: 'signatureInput', id: 'S' }, customerReport).config['required']).toBe(true);
});

it('shows entries of lists, which hold no lists and need no signature', () => {
  const entry = {
    type: 'group',
    items: [input('a'), { type: 'signatureInput', id: 's' }, { type: 'listInput', id: 'l' }],
  };
  const list = { type: 'listInput', id: 'L', itemTemplate: 'entry' } as const;
  const templates = { entry: entry as unknown as PellFormItem };
  // In a customer report a signature outside of a list would be required, which makes the false
  // below telling.
  const [{ elements }] = fieldsetsOf({ pages: [{ title: '', items: [list] }], templates }, customerReport);
  // Arrays must match in length here, so this also proves that the list 'l' is gone.
  expect(elements[0].config['items']).toMatchObject([{ id: 'a' }, { id: 's', config: { required: false } }]);
  // This form has no templates, so the name leads nowhere and the entry is empty.
  expect(elementOf({ ...list, itemTemplate: 'other' }).config['items']).toEqual([]);
});

it('leaves out a list that is its own entry', () => {
  const parts = { type: 'listInput', id: 'parts', itemTemplate: 'part' } as const;
  // The template holds the very list that names it; followed through, it would never end.
  const templates = { part: { type: 'group', items: [input('name'), parts] } as const };
  const [{ elements }] = fieldsetsOf({ pages: [{ title: '', items: [parts] }], templates });
  expect(elements[0].config['items']).toMatchObject([{ outputId: 'name' }]);
});

it('shows tables with the columns that it knows', () => {
  // Only 'location' is unknown to the table and drops out; 'description' comes back under the
  // element's own name, 'title'.
  const columns = ['quantity', 'location', 'description'].map(
    (name) => `=constants.materialBookingColumns.${name}`,
  );
  expect(elementOf({ type: 'table', rows: '=context.task.materialBookings', columns })).toMatchObject({
    type: 'materialTable',
    config: {
      title: 'customer_report_data_table_booked_materials',
      columns: [{ materialTableColumn: 'quantity' }, { materialTableColumn: 'title' }],
    },
  });
});

it.each([
  [{ type: 'image', image: 'data:' }, /^Element type image is not supported/],
  [{ type: 'table', rows: 'rows', columns: [] }, /^Table element is not supported/],
  [{ type: 'table', rows: '=a.serviceBookings', columns: ['price'] }, /^Table columns does not contain/],
])('leaves out %j and says so', (item, message) => {
  // The fieldset is still made, only without elements.
  expect(elementOf(item)).toBeUndefined();
  expect(complaints).toEqual([expect.stringMatching(message)]);
});
