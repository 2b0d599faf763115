import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import type { Expression } from '../../form/expression';
import type { ReportConversionContext } from '../context/report-conversion-context';
import type { TemplateElement } from '../template/template-element';
import { emitExpression, scopeOf } from './emit-expression';

/** How expressions read the value of an item, by the item's id in the template. */
export function valueReference(id: string, context: ReportConversionContext): string | undefined {
  const name = context.normalizedItemIds.get(id);
  if (name === undefined) {
    context.addMessage('warning', `Item ID "${id}" not found, skipping reference.`, id);
    return undefined;
  }
  return `${context.complexListItemByChildId.has(id) ? 'childValues' : 'values'}.${name}`;
}

/** True while the condition does not hold: hides or locks the item. */
export function negatedCondition(
  item: TemplateElement,
  attribute: 'visibleIf' | 'enabledIf',
  context: ReportConversionContext,
): Expression | undefined {
  const id = item[attribute];
  if (!id) return undefined;
  const name = context.normalizedItemIds.get(id);
  if (name === undefined) {
    context.addMessage('warning', `Condition ID "${id}" not found, skipping reference.`, item);
    return undefined;
  }
  return emitExpression(`not definitions.${name}`, context, {
    resultType: t.boolean,
    ...scopeOf(item, context),
  });
}
