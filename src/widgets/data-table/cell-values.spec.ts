/*
 * Pins down how table cells are read and shown, mostly at the border between empty and not empty.
 * The values 0, '' and false have to survive, null and undefined turn into a dash, and an
 * inherited property does not count as a value.
 */
import { formatCellValue, getCellValueClassName, getColumnIds, valueByColumn } from './cell-values';

const options = [
  { value: 1, label: 'Pump' },
  { value: 2, label: 'Valve' },
];

// The last two rows differ only in type: 2 finds 'Valve', while '2' is not strictly equal to it
// and gives null.
it.each([
  [{ part: 0 }, undefined, 0],
  [{ part: '' }, undefined, ''],
  [{ part: null }, undefined, null],
  [{}, undefined, null],
  [Object.create({ part: 1 }) as object, undefined, null],
  [{ part: 2 }, options, 'Valve'],
  [{ part: '2' }, options, null],
])('reads %j with options %j as %j', (item, selectOptions, value) => {
  expect(valueByColumn(item as Record<string, unknown>, { columnId: 'part', selectOptions })).toBe(value);
});

it.each([
  [null, '—', 'data-table-value'],
  [undefined, '—', 'data-table-value'],
  [0, 0, 'data-table-value number'],
  ['', '', 'data-table-value'],
  [true, 'Yes', 'data-table-value boolean'],
  [false, 'No', 'data-table-value boolean'],
])('shows %j as %j', (value, shown, className) => {
  expect(formatCellValue(value, 'Yes', 'No')).toBe(shown);
  expect(getCellValueClassName(value)).toBe(className);
});

it('puts the actions behind the last column', () => {
  expect(getColumnIds([{ columnId: 'a' }, { columnId: 'b' }])).toEqual(['a', 'b']);
  expect(getColumnIds([{ columnId: 'a' }], true)).toEqual(['a', 'actionsColumn']);
});
