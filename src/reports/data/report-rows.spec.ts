/*
 * Checks how form values become report rows and come back, using plain objects alone. reportOf
 * builds a form of one page with its template rows, written shows each row as a line of text, and
 * several tests feed the rows of writeReportRows to readReportRows. The others cover values
 * without a place, signatures and the text of single values.
 */
import type { PellForm, PellFormItem } from '../form/pell-form';
import type { TemplateDataItem } from '../templates/template-data-item';
import { encodeCustomerReportSignature } from './encode-signature';
import { findInputsWithoutPlace } from './find-place';
import { readReportRows, signaturesIn } from './read-report-rows';
import { toReportValue } from './report-value';
import { writeReportRows } from './write-report-rows';

const row = (Name: string, ReportIndex: number, ParentIndex: number): TemplateDataItem => ({
  Name,
  Value: '',
  ReportIndex,
  ParentIndex,
  Type: 2,
});
const parts = {
  type: 'listInput',
  id: 'Parts',
  itemTemplate: {
    type: 'group',
    items: [
      { type: 'textInput', id: 'a' },
      { type: 'checkboxInput', id: 'b' },
    ],
  },
} as const;

/**
 * Page12 stands before Page1 and has the highest index, 90: a list on the form's only page must
 * still go below row 1, and its new rows start at 91. The names lead from what the template calls
 * a row to the id of the input.
 */
const reportOf = (items: readonly PellFormItem[], rows: readonly TemplateDataItem[], names: object = {}) => ({
  pellForm: { title: '', pages: [{ title: '', items }] } satisfies PellForm,
  reportTemplateDataItem: [row('Report', 0, 0), row('Page12', 90, 0), row('Page1', 1, 0), ...rows],
  itemIds: new Map(Object.entries({ Remark: 'Remark', ...names })),
});

const written = (...report: Parameters<typeof writeReportRows>) =>
  writeReportRows(...report).map(
    ({ ReportIndex, ParentIndex, Name, Value }) => `${ReportIndex}/${ParentIndex} ${Name}=${Value}`,
  );

it('writes the rows of the template, of the inputs and of the lists, and reads them again', () => {
  const report = reportOf([{ type: 'textInput', id: 'Remark' }, parts], [row('Remark', 2, 1)]);
  const values = { Remark: 'ok', Parts: [{ a: 1, b: true }, { a: 2 }, { a: '', b: false }] };
  // The layout's rows keep their order there, whatever their numbers. The list takes 91, the
  // highest index plus one, and the rows below it count on from there. Entry 97 stays bare, since
  // an empty text and an unticked box count as not filled in.
  expect(written(values, report)).toEqual([
    '0/0 Report=',
    '90/0 Page12=',
    '1/0 Page1=',
    '2/1 Remark=ok',
    '91/1 Parts=',
    '92/91 =',
    '93/92 a=1',
    '94/92 b=1',
    '95/91 =',
    '96/95 a=2',
    '97/91 =',
  ]);
  const rows = writeReportRows(values, report);
  // Numbers come back as text, and the third entry is gone because it had no fields.
  expect(readReportRows(rows, report)).toEqual({ Remark: 'ok', Parts: [{ a: '1', b: true }, { a: '2' }] });
});

it('writes nothing where the template has no place for it', () => {
  const report = reportOf([{ type: 'textInput', id: 'other' }], [row('Remark', 2, 1)]);
  // When no value finds a place, not even the structure rows are written, and updateReportData
  // then stores nothing.
  expect(written({ other: 'x' }, report)).toEqual([]);
  expect(written({}, { ...report, pellForm: null })).toEqual([]);
});

it.each([
  ['other names', 'First', 'Second'],
  ['the names from before the first page was taken out', 'Page2', 'Page3'],
  ['names with several numbers', 'Page 1 of 2', 'Page 2 of 2'],
])('finds pages that have kept %s by their position', (_what, first, second) => {
  // The second page stands first on purpose: position goes by ReportIndex, so Parts lands below 2
  // and More below 3.
  const rows = [row('Report 1', 0, 0), row('Remark', 4, 2), row(second, 3, 0), row(first, 2, 0)];
  const pages = [parts, { ...parts, id: 'More' }].map((list) => ({ title: '', items: [list] }));
  const report = { pellForm: { title: '', pages }, reportTemplateDataItem: rows, itemIds: new Map() };
  const values = { Parts: [{ a: 1 }], More: [] };
  // The three rows skipped are the structure. More has no entries but still gets its row.
  expect(written(values, report).slice(3)).toEqual(['5/2 Parts=', '6/5 =', '7/6 a=1', '8/3 More=']);
  expect(findInputsWithoutPlace(values, report)).toEqual([]);
});

it('tells the inputs whose values have no place', () => {
  const inputs = ['Remark', 'Empty', 'Other'].map((id) => ({ type: 'textInput', id }) as const);
  const box = { type: 'checkboxInput', id: 'Box' } as const;
  const report = {
    ...reportOf([...inputs, box, parts], []),
    reportTemplateDataItem: [row('Report', 0, 0), row('Remark', 2, 1)],
  };
  const values = { Remark: 'ok', Empty: '', Other: 'x', Box: false, Parts: [{ a: 1 }] };
  expect(written(values, report)).toEqual(['0/0 Report=', '2/1 Remark=ok']);
  // Empty and Box lack a place too, but with an empty text and an unticked box nothing is lost.
  expect(findInputsWithoutPlace(values, report)).toEqual(['Other', 'Parts']);
});

it('keeps inputs apart that are named alike, also from the fields of entries', () => {
  const inputs = ['_11', '_11_2', 'a_2'].map((id) => ({ type: 'textInput', id }) as const);
  const group = { type: 'group', items: inputs } as const;
  const report = reportOf([group, parts], [row('1.1', 2, 1), row('11', 3, 1), row('a', 4, 1)], {
    '1.1': '_11',
    '11': '_11_2',
    a: 'a_2',
  });
  // The entry's field a is called like the template row of a_2. If its list didn't keep it out, it
  // would come later in the rows and replace 'third'.
  const values = { _11: 'first', _11_2: 'second', a_2: 'third', Parts: [{ a: 'in a list' }] };
  expect(readReportRows(writeReportRows(values, report), report)).toEqual(values);
});

it('knows inputs also by names from which the server has cut the blanks', () => {
  const inputs = ['Part', 'Page1'].map((id) => ({ type: 'textInput', id }) as const);
  // Page 1 is a field here although it is named like a page: its parent is 1, not 0.
  const report = reportOf(inputs, [row('Part', 2, 1), row('Page 1', 3, 1)], {
    'Part ': 'Part',
    'Page 1': 'Page1',
  });
  const values = { Part: 'Seal', Page1: 'read' };
  expect(written(values, report).slice(3)).toEqual(['2/1 Part=Seal', '3/1 Page 1=read']);
  expect(readReportRows(writeReportRows(values, report), report)).toEqual(values);
});

it('finds signatures; an empty one is none', () => {
  const signatures = ['s', 't'].map((id) => ({ type: 'signatureInput', id }) as const);
  const report = reportOf(signatures, [row('Sign', 2, 1), row('t', 3, 1)], { Sign: 's', t: 't' });
  const rows = writeReportRows({ s: '1;2;', t: '' }, report);
  expect(signaturesIn(rows, report)).toEqual([{ id: 's', value: '1;2;' }]);
});

// An empty text still makes a row, while undefined makes writeReportRows leave the row out.
it.each([
  [null, ''],
  [12.5, '12.5'],
  [true, '1'],
  [false, '0'],
  [new Date(Date.UTC(2024, 4, 1, 7, 30)), '2024-05-01T07:30:00.000Z'],
  [['a', 1, null], 'a,1,'],
  [{ a: 1 }, undefined],
])('writes %j as %j', (value, text) => {
  expect(toReportValue(value)).toBe(text);
});

it('encodes strokes a byte for each coordinate', () => {
  expect(encodeCustomerReportSignature('1;2;-1;-1;')).toBe('AQIAAA==');
  // 300 doesn't fit into a byte and ends at 255, the highest one, instead of wrapping round to 44.
  expect(encodeCustomerReportSignature('300;2;')).toBe(btoa('\xff\x02'));
});
