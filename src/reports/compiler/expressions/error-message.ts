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
const rulesWithMessage = [patternRule, '2', '3'];

/** The message of the first rule that the value breaks. */
export function errorMessageOf(
  item: TemplateElement,
  context: ReportConversionContext,
): Expression | undefined {
  const messages = context
    .getActiveValidators(item)
    .filter(({ type }) => rulesWithMessage.includes(type!))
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
