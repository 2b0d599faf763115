import type { ReportTemplateData } from '../../core/entities/entity-types';
import { parseJson } from '../../core/utility/records/json';
import { convertReportTemplate } from '../compiler/convert-report-template';
import { defaultReportLocale, isReportLocale } from '../compiler/report-texts';
import { uniqueItemIds } from '../compiler/template/item-ids';
import { isPellForm, type PellForm } from '../form/pell-form';
import type { TemplateDataItem } from './template-data-item';

export interface TemplateForm {
  readonly pellForm: PellForm;
  /** The ids of the form's items by the names of the rows that hold their values. */
  readonly itemIds: ReadonlyMap<string, string>;
}

/**
 * The form of a template: the server's own, else one made of the designer's document; null where there is neither.
 * Fails where the document can't be made a form.
 */
export function readTemplate(
  { TemplatePellForm, TemplateXml }: ReportTemplateData,
  rows: readonly TemplateDataItem[],
  language: string,
): TemplateForm | null {
  const pellForm = hasContent(TemplatePellForm) ? parseJson(TemplatePellForm) : null;
  if (isPellForm(pellForm)) return { pellForm, itemIds: itemIdsOf(rows) };
  return hasContent(TemplateXml) ? compile(TemplateXml, language) : null;
}

function compile(xml: string, language: string): TemplateForm {
  const localeTag = isReportLocale(language) ? language : defaultReportLocale;
  const { pellForm, itemIds, error } = convertReportTemplate(xml, { localeTag });
  if (error) throw new Error(error.message);
  return { pellForm, itemIds };
}

/** The server names the items of its forms as we do, in the order of their rows; the rows of report and pages have none. */
function itemIdsOf(rows: readonly TemplateDataItem[]): ReadonlyMap<string, string> {
  const [atTop, below] = [rows.filter(isAtTop), rows.filter((row) => !isAtTop(row))];
  return uniqueItemIds([...below, ...atTop].map(({ Name }) => Name));
}

function isAtTop({ ParentIndex }: TemplateDataItem): boolean {
  return ParentIndex === 0;
}

function hasContent(text: string | null | undefined): text is string {
  return !['', '{}'].includes(text?.trim() ?? '');
}
