/*
 * Turns a condition of the template into one boolean expression. Its children point to
 * validations, each validation points to an item, and the usable rules are translated against that
 * item's value and joined with "and".
 */
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import type { Expression } from '../../form/expression';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { usableRules } from '../context/usable-rules';
import type { TemplateElement } from '../template/template-element';
import { emitExpression } from './emit-expression';
import { valueReference } from './references';
import { translateRule } from './translate-rule';

/** A condition holds while the rules of all validations are kept that it refers to. */
export function defineCondition(condition: TemplateElement, context: ReportConversionContext): Expression {
  const rules = condition.children.flatMap(({ target = '' }) => rulesOfValidation(target, context));
  // Parentheses keep a rule such as "values.a == null or length(values.a) <= 5" whole beside its
  // neighbours; a single rule needs none.
  const source = rules
    .map((rule) => (rules.length > 1 && rule.includes(' or ') ? `(${rule})` : rule))
    .join(' and ');
  // With no rule left the condition holds, so whatever depends on it stays visible and enabled.
  return emitExpression(source || 'true', context, { resultType: t.boolean, childValues: t.any });
}

function rulesOfValidation(id: string, context: ReportConversionContext): readonly string[] {
  const validation = context.allItems.find((item) => item.$type === 'validation' && item.id === id);
  if (!validation) {
    context.addMessage('warning', `Validation ID "${id}" not found, skipping reference.`, id);
    return [];
  }
  const { target = '' } = validation;
  const item = context.findItem(target);
  if (!item) context.addMessage('warning', `Item ID "${target}" not found, skipping reference.`, validation);
  // An item that isn't there is as empty as one that is hidden.
  const subject = item ? valueReference(target, context)! : 'null';
  // Rules without a translation drop out here. For a missing item, type 0 gives "null != null",
  // which keeps the whole condition from holding.
  return usableRules(validation, context).flatMap(
    (rule) => translateRule(rule, item ?? validation, subject, context) ?? [],
  );
}
