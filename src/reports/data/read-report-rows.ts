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

/** What the rows of a report tell of the form's fields, by their ids. */
export function readReportRows(rows: Rows, { pellForm, itemIds }: Report): FormValues {
  if (!pellForm) return {};
  const items = itemsIn(pellForm).map(({ item }) => item);
  const lists = items
    .filter((item) => item.type === 'listInput')
    .map((list) => readList(list, rows, pellForm));
  // A field of an entry may be called like one of the form.
  const inLists = new Set(lists.flatMap(({ rows }) => rows));
  const values = rows.flatMap((row) => {
    const item = inLists.has(row) ? undefined : findItem(items, row, itemIds);
    return item ? [[item.id, item.type === 'checkboxInput' ? row.Value === '1' : row.Value] as const] : [];
  });
  return Object.fromEntries([...values, ...lists.flatMap(({ value }) => (value ? [value] : []))]);
}

/** The signatures among the rows; one that was left empty is none. */
export function signaturesIn(
  rows: Rows,
  { pellForm, itemIds }: Report,
): readonly { id: string; value: string }[] {
  const items = pellForm ? itemsIn(pellForm).map(({ item }) => item) : [];
  return rows.flatMap((row) => {
    const item = findItem(items, row, itemIds);
    return item?.type === 'signatureInput' && row.Value ? [{ id: item.id, value: row.Value }] : [];
  });
}

function findItem(items: readonly PellFormItem[], { Name }: ReportRow, itemIds: ReadonlyMap<string, string>) {
  const id = itemIdOf(Name, itemIds);
  const item = items.find((item) => 'id' in item && item.id === id);
  return item && 'id' in item && item.type !== 'listInput' ? item : undefined;
}

interface ReadList {
  /** Nothing where the report doesn't know the list. */
  readonly value?: readonly [string, readonly FormValues[]];
  readonly rows: Rows;
}

function readList(list: ListInput, rows: Rows, form: PellForm): ReadList {
  const row = rows.find(({ Name }) => Name === list.id);
  if (!row) return { rows: [] };
  const below = (parent: ReportRow) => rows.filter(({ ParentIndex }) => ParentIndex === parent.ReportIndex);
  const entries = sortBy(below(row), 'ReportIndex').map((entry) => ({ entry, fields: below(entry) }));
  const boxes = new Set(
    entryItemsOf(list, form).map((item) => (item.type === 'checkboxInput' ? item.id : null)),
  );
  const readField = ({ Name, Value }: ReportRow) =>
    [Name, boxes.has(Name) ? !['', '0'].includes(Value) : Value] as const;
  const values = entries.map(({ fields }) => Object.fromEntries(fields.map(readField)));
  return {
    value: [list.id, values.filter((entry) => !isEmptyObject(entry))],
    rows: [row, ...entries.flatMap(({ entry, fields }) => [entry, ...fields])],
  };
}
