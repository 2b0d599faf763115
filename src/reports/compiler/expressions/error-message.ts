import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import type { Expression } from '../../form/expression';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { reportText } from '../report-texts';
import type { TemplateElement } from '../template/template-element';
import { emitExpression, scopeOf } from './emit-expression';
import { quoteLiteral } from './quote-literal';
import { translateRule } from './translate-rule';

const patternRule = '1';
/** The other rules reach the form as limits of the input. */
const comparisons = ['2', '3'];

/**
 * The message of the first rule that the value breaks. Of a number only its value is left, 12.5 of what was typed as 12.50:
 * there is nothing to hold a pattern against.
 */
export function errorMessageOf(
  item: TemplateElement,
  context: ReportConversionContext,
): Expression | undefined {
  const rules = context.isNumeric(item) ? comparisons : [patternRule, ...comparisons];
  const messages = context
    .getActiveValidators(item)
    .filter(({ type }) => rules.includes(type!))
    .map((rule) => {
      const message = reportText(
        rule.type === patternRule ? 'patternMismatch' : 'invalidValue',
        context.options.localeTag,
      );
      return `if ${translateRule(rule, item, 'value', context)} then null else ${quoteLiteral(message)}`;
    });
  if (!messages.length) return undefined;
  const source = messages.length > 1 ? `fallback(${messages.join(', ')})` : messages[0];
  return emitExpression(source, context, { resultType: t.nullable(t.string), ...scopeOf(item, context) });
}
