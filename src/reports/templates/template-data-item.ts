import { parseJson } from '../../core/utility/records/json';
import { isPlainObject } from '../../core/utility/values/type-tests';

/** One row of a report's data as the template lays it out: rows for the report, its pages and its inputs. */
export interface TemplateDataItem {
  /** The id of the input in the template. */
  readonly Name: string;
  readonly Value: string;
  readonly ReportIndex: number;
  /** The row above it; 0 for rows at the top. */
  readonly ParentIndex: number;
  readonly Type: number;
}

/** Null for a text that isn't a list of such rows. */
export function readTemplateDataItems(text: string): readonly TemplateDataItem[] | null {
  const items = parseJson(text);
  return Array.isArray(items) && items.every(isTemplateDataItem) ? items : null;
}

function isTemplateDataItem(value: unknown): value is TemplateDataItem {
  return (
    isPlainObject(value) &&
    ['Name', 'Value'].every((name) => typeof value[name] === 'string') &&
    ['ReportIndex', 'ParentIndex'].every((name) => typeof value[name] === 'number') &&
    [0, 1, 2].includes(value['Type'] as number)
  );
}
