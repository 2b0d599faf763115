import { sortBy } from '../../core/utility/records/lists';
import { isDefined } from '../../core/utility/values/type-tests';
import { isFilled } from '../../expressions/conditions/is-filled';
import type { FormValues } from '../../layout/form/expression-values';
import { itemsIn } from '../form/form-items';
import type { PellFormItem } from '../form/pell-form';
import type { ConvertedReport } from '../templates/converted-report';
import type { TemplateDataItem } from '../templates/template-data-item';
import { itemIdOf } from './item-id-of';

export type Report = Pick<ConvertedReport, 'pellForm' | 'reportTemplateDataItem' | 'itemIds'>;

export interface PlacedInput {
  readonly item: Extract<PellFormItem, { readonly id: string }>;
  /** The template's row for its value, or for the page on which a list stands. */
  readonly place: TemplateDataItem | undefined;
}

/** The inputs of a report in their order. The rows of its data may be older than its form, and lack some. */
export function placeInputs(report: Report): readonly PlacedInput[] {
  if (!report.pellForm) return [];
  return itemsIn(report.pellForm).flatMap(({ item, page }) => {
    if (!('id' in item)) return [];
    const place = item.type === 'listInput' ? findPage(page, report) : findValue(item.id, report);
    return [{ item, place }];
  });
}

/** The ids of the inputs whose values would be lost. */
export function findInputsWithoutPlace(values: FormValues, report: Report): readonly string[] {
  return placeInputs(report)
    .filter(({ item, place }) => !place && isFilled(values[item.id]))
    .map(({ item }) => item.id);
}

function findValue(id: string, { reportTemplateDataItem: rows, itemIds }: Report) {
  return (
    rows.find(({ Name }) => itemIds.get(Name) === id) ??
    rows.find(({ Name }) => itemIdOf(Name, itemIds) === id)
  );
}

/**
 * Pages are known by their names, such as "Page1". Unless each names a page of its own they stand in their order: once the
 * first page was taken out, the others keep their old names.
 */
function findPage(page: number, { pellForm, reportTemplateDataItem: rows }: Report) {
  const atTop = rows.filter(({ Value, ParentIndex }) => Value === '' && ParentIndex === 0);
  // The first one is the report itself.
  const pages = sortBy(atTop, 'ReportIndex').filter(({ ReportIndex }) => ReportIndex !== 0);
  const named = pellForm?.pages.map((_page, at) =>
    pages.find(({ Name }) => numbersIn(Name).includes(at + 1)),
  );
  const isClear = named?.every(isDefined) && new Set(named).size === named.length;
  return (isClear ? named : pages)[page - 1];
}

function numbersIn(name: string): readonly number[] {
  return (name.match(/\d+/g) ?? []).map(Number);
}
