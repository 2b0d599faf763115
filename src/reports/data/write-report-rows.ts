import { isPlainObject } from '../../core/utility/values/type-tests';
import type { FormValues } from '../../layout/form/expression-values';
import { itemsIn } from '../form/form-items';
import type { ConvertedReport } from '../templates/converted-report';
import type { TemplateDataItem } from '../templates/template-data-item';
import { itemIdOf } from './item-id-of';
import type { ReportRow } from './report-row';
import { toReportValue } from './report-value';

type Report = Pick<ConvertedReport, 'pellForm' | 'reportTemplateDataItem' | 'itemIds'>;

interface FilledList {
  readonly id: string;
  /** The row of the page on which the list stands. */
  readonly parent: TemplateDataItem;
  readonly entries: readonly unknown[];
}

/**
 * What was filled in as the rows of a report, in the order of the form: those that the template lays out, then the
 * lists with their entries. Empty where the template has no place for any value.
 */
export function writeReportRows(
  values: FormValues,
  { pellForm, reportTemplateDataItem: layout, itemIds }: Report,
): readonly ReportRow[] {
  if (!pellForm) return [];
  const rows: ReportRow[] = [];
  const lists: FilledList[] = [];
  for (const { item, page } of itemsIn(pellForm)) {
    if (item.type === 'listInput') {
      const parent = findPageRow(layout, page);
      const entries = values[item.id];
      if (parent) lists.push({ id: item.id, parent, entries: Array.isArray(entries) ? entries : [] });
    } else if ('id' in item) {
      const place =
        layout.find(({ Name }) => itemIds.get(Name) === item.id) ??
        layout.find(({ Name }) => itemIdOf(Name, itemIds) === item.id);
      const Value = toReportValue(values[item.id]);
      if (place && Value !== undefined) rows.push({ ...placeOf(place), Value });
    }
  }
  if (!rows.length && !lists.length) return [];
  const structure = layout.filter(isStructure).map((row) => ({ ...placeOf(row), Value: row.Value }));
  const lastIndex = Math.max(0, ...layout.map(({ ReportIndex }) => ReportIndex));
  return [...structure, ...rows, ...writeLists(lists, lastIndex)];
}

function writeLists(lists: readonly FilledList[], lastIndex: number): readonly ReportRow[] {
  const rows: ReportRow[] = [];
  const add = (Name: string, Value: string, ParentIndex: number): number => {
    const ReportIndex = lastIndex + rows.length + 1;
    rows.push({ Name, Value, ReportIndex, ParentIndex });
    return ReportIndex;
  };
  for (const { id, parent, entries } of lists) {
    const list = add(id, '', parent.ReportIndex);
    for (const values of entries) {
      const entry = add('', '', list);
      for (const [name, value] of filledFields(values)) add(name, value, entry);
    }
  }
  return rows;
}

/** An entry in which nothing is written and nothing ticked has no fields. */
function filledFields(entry: unknown): readonly (readonly [string, string])[] {
  if (!isPlainObject(entry)) return [];
  const given = Object.entries(entry).filter(([, value]) => value !== '' && value != null);
  if (given.every(([, value]) => value === false)) return [];
  return given.flatMap(([name, value]) => {
    const text = toReportValue(value);
    return text === undefined ? [] : [[name, text] as const];
  });
}

/** The rows of pages are known by their names alone, such as "Page1"; "Page12" is no page 1 if there is a better one. */
function findPageRow(layout: readonly TemplateDataItem[], page: number): TemplateDataItem | undefined {
  const pages = layout.filter((row) => isStructure(row) && row.Value === '' && row.ParentIndex === 0);
  const number = String(page);
  return (
    pages.find(({ Name }) => Name.match(/\d+/g)?.includes(number)) ??
    pages.find(({ Name }) => Name.includes(number))
  );
}

function isStructure({ ReportIndex, ParentIndex }: TemplateDataItem): boolean {
  return ReportIndex === 0 || ParentIndex === 0;
}

function placeOf({ Name, ReportIndex, ParentIndex }: TemplateDataItem): Omit<ReportRow, 'Value'> {
  return { Name, ReportIndex, ParentIndex };
}
