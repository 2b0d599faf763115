import { definitionSources } from '../form/definition-sources';
import type { Expression } from '../form/expression';
import type { PellForm } from '../form/pell-form';
import { type ConversionOptions, ReportConversionContext } from './context/report-conversion-context';
import type { ConversionMessage } from './conversion-message';
import { textConstant } from './expressions/emit-expression';
import { defineCondition } from './expressions/define-condition';
import { formIdOf } from './items/common-fields';
import { convertItems } from './items/convert-items';
import { defaultReportLocale, isReportLocale, reportText } from './report-texts';
import { readTemplateXml } from './template/read-template-xml';
import { requireAttribute } from './template/template-element';

export interface ConvertedTemplate {
  readonly pellForm: PellForm;
  /** What makes the template unusable, if anything does. */
  readonly error: ConversionMessage | undefined;
  /** Everything that is doubtful. Expressions are checked when this is read. */
  readonly messages: readonly ConversionMessage[];
  /** The ids of the form's items by those of the template, which name the rows of the report's data. */
  readonly itemIds: ReadonlyMap<string, string>;
}

const callReportType = '1';

/**
 * Makes a form of a template of the report designer. Fails on a template without the structure that a report needs;
 * whatever else is wrong with it becomes a message.
 */
export function convertReportTemplate(xml: string, options: ConversionOptions): ConvertedTemplate {
  const { localeTag } = options;
  const report = readTemplateXml(xml);
  const context = new ReportConversionContext(report, options);
  if (!isReportLocale(localeTag))
    context.addMessage(
      'error',
      `Unsupported locale tag "${localeTag}", falling back to "${defaultReportLocale}".`,
    );
  const definitions = defineConditions(context);
  // The conditions themselves can't include each other; all that follows can include them.
  context.definitions = definitionSources(definitions);
  const pages = report.pages.map((page) => ({
    title: textConstant(requireAttribute(page, 'title'), context),
    items: convertItems(page.children, context),
  }));
  return {
    pellForm: {
      title: reportText(report.type === callReportType ? 'callReport' : 'customerReport', localeTag),
      pages,
      ...(context.definitions.size > 0 && { definitions }),
    },
    error: context.error,
    get messages() {
      return context.messages;
    },
    itemIds: context.normalizedItemIds,
  };
}

function defineConditions(context: ReportConversionContext): Readonly<Record<string, Expression>> {
  const conditions = context.allItems.filter(({ $type }) => $type === 'condition');
  return Object.fromEntries(
    conditions.map((condition) => [formIdOf(condition, context), defineCondition(condition, context)]),
  );
}
