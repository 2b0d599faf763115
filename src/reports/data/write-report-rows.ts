import { isPlainObject } from '../../core/utility/values/type-tests';
import type { FormValues } from '../../layout/form/expression-values';
import type { TemplateDataItem } from '../templates/template-data-item';
import { placeInputs, type Report } from './find-place';
import type { ReportRow } from './report-row';
import { toReportValue } from './report-value';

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
export function writeReportRows(values: FormValues, report: Report): readonly ReportRow[] {
  const { reportTemplateDataItem: layout } = report;
  const rows: ReportRow[] = [];
  const lists: FilledList[] = [];
  for (const { item, place } of placeInputs(report)) {
    const value = values[item.id];
    const Value = toReportValue(value);
    if (!place) continue;
    if (item.type === 'listInput')
      lists.push({ id: item.id, parent: place, entries: Array.isArray(value) ? value : [] });
    else if (Value !== undefined) rows.push({ ...placeOf(place), Value });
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

function isStructure({ ReportIndex, ParentIndex }: TemplateDataItem): boolean {
  return ReportIndex === 0 || ParentIndex === 0;
}

function placeOf({ Name, ReportIndex, ParentIndex }: TemplateDataItem): Omit<ReportRow, 'Value'> {
  return { Name, ReportIndex, ParentIndex };
}
