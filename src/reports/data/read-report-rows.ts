/*
 * Turns the flat rows of a stored report back into form values and picks the signatures out of
 * them. Rows hang together by ReportIndex and ParentIndex: a list row has entry rows below it, and
 * those have the field rows. Lists are read first, since the rows they use up must not be taken
 * for fields of the form itself.
 */
import { sortBy } from '../../core/utility/records/lists';
import { isEmptyObject } from '../../core/utility/records/records';
import type { FormValues } from '../../layout/form/expression-values';
import { entryItemsOf, itemsIn } from '../form/form-items';
import type { ListInput, PellForm, PellFormItem } from '../form/pell-form';
import type { ConvertedReport } from '../templates/converted-report';
import { itemIdOf } from './item-id-of';
import type { ReportRow } from './report-row';

type Report = Pick<ConvertedReport, 'pellForm' | 'itemIds'>;
type Rows = readonly ReportRow[];
type FieldItem = Exclude<Extract<PellFormItem, { readonly id: string }>, ListInput>;

/** What the rows of a report tell of the form's fields, by their ids. */
export function readReportRows(rows: Rows, report: Report): FormValues {
  const lists = readLists(rows, report);
  const values = fieldsIn(rows, report, lists).map(
    ({ item, row }) => [item.id, item.type === 'checkboxInput' ? row.Value === '1' : row.Value] as const,
  );
  return Object.fromEntries([...values, ...lists.flatMap(({ value }) => (value ? [value] : []))]);
}

/** The signatures among the rows; one that was left empty is none. */
export function signaturesIn(rows: Rows, report: Report): readonly { id: string; value: string }[] {
  return fieldsIn(rows, report).flatMap(({ item, row }) =>
    item.type === 'signatureInput' && row.Value ? [{ id: item.id, value: row.Value }] : [],
  );
}

/** The fields of the form itself, each with the row that holds its value. */
export function fieldsIn<Row extends ReportRow>(
  rows: readonly Row[],
  report: Report,
  lists = readLists(rows, report),
): readonly { item: FieldItem; row: Row }[] {
  const items = itemsOf(report).filter((item) => 'id' in item);
  // A field of an entry may be called like one of the form.
  const inLists = new Set(lists.flatMap(({ rows }) => rows));
  return rows.flatMap((row) => {
    // Rows are told apart by identity, so the lists must have been read from these very row
    // objects; copies would count as fields of the form again.
    const id = inLists.has(row) ? undefined : itemIdOf(row.Name, report.itemIds);
    const item = items.find((item) => item.id === id);
    return item && item.type !== 'listInput' ? [{ item, row }] : [];
  });
}

function itemsOf({ pellForm }: Report): readonly PellFormItem[] {
  return pellForm ? itemsIn(pellForm).map(({ item }) => item) : [];
}

interface ReadList {
  /** Nothing where the report doesn't know the list. */
  readonly value?: readonly [string, readonly FormValues[]];
  readonly rows: Rows;
}

function readLists(rows: Rows, report: Report): readonly ReadList[] {
  const lists = itemsOf(report).filter((item) => item.type === 'listInput');
  // itemsOf finds nothing without a form, so pellForm is set whenever there is a list to read.
  return lists.map((list) => readList(list, rows, report.pellForm!));
}

function readList(list: ListInput, rows: Rows, form: PellForm): ReadList {
  const row = rows.find(({ Name }) => Name === list.id);
  // Without a row the list gets no key in the values at all, while a row without entries gives an
  // empty array.
  if (!row) return { rows: [] };
  const below = (parent: ReportRow) => rows.filter(({ ParentIndex }) => ParentIndex === parent.ReportIndex);
  const entries = sortBy(below(row), 'ReportIndex').map((entry) => ({ entry, fields: below(entry) }));
  const boxes = new Set(
    entryItemsOf(list, form).map((item) => (item.type === 'checkboxInput' ? item.id : null)),
  );
  // In an entry a box is off for '' and '0' and on for anything else; a box of the form itself is
  // on for '1' alone.
  const readField = ({ Name, Value }: ReportRow) =>
    [Name, boxes.has(Name) ? !['', '0'].includes(Value) : Value] as const;
  const values = entries.map(({ fields }) => Object.fromEntries(fields.map(readField)));
  // An entry without fields is left out of the value, but its row still counts as used by the
  // list.
  return {
    value: [list.id, values.filter((entry) => !isEmptyObject(entry))],
    rows: [row, ...entries.flatMap(({ entry, fields }) => [entry, ...fields])],
  };
}
