/*
 * Turns a list item into a list input with one group as the template of its entries. The items of
 * that group come from the `cmplx` element through the converter that the caller passes in, and
 * its title is an expression for the value that `displayMember` names. Limits on adding and
 * deleting entries only lead to a message.
 */
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import type { GroupItem, ListInput } from '../../form/pell-form';
import { readBoolean, readInteger } from '../context/attribute-values';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { emitExpression, textConstant } from '../expressions/emit-expression';
import { negatedCondition } from '../expressions/references';
import { itemsIn, requireAttribute, type TemplateElement } from '../template/template-element';
import { formIdOf } from './common-fields';
import type { ConvertItems } from './convert-items';

export function convertList(
  item: TemplateElement,
  context: ReportConversionContext,
  convertItems: ConvertItems,
): ListInput {
  // Only an explicit false is told; an attribute that gives no value passes silently.
  for (const name of ['allowAppend', 'allowDelete'] as const)
    if (readBoolean(item, name, context) === false)
      context.addMessage(
        'info',
        `Item "${item.id}": ${name}=false for complex lists is not supported by Pell Forms.`,
        item,
      );
  // A list without `cmplx` gets an empty title first and then fails in itemsIn, which throws.
  const entry: GroupItem = {
    type: 'group',
    title: titleOfEntry(item, context),
    items: convertItems(itemsIn(item), context),
  };
  return {
    type: 'listInput',
    hidden: negatedCondition(item, 'visibleIf', context),
    id: formIdOf(item, context),
    label: textConstant(requireAttribute(item, 'text'), context),
    minItems: readInteger(item, 'minItems', context),
    maxItems: readInteger(item, 'maxItems', context),
    itemTemplate: entry,
  };
}

/** The value that names an entry among the others. */
function titleOfEntry(item: TemplateElement, context: ReportConversionContext): string {
  const displayMember = item.cmplx?.displayMember;
  if (!displayMember) return '';
  // The name is looked up instead of normalized again, since ids such as "1.1" and "11" both
  // normalize to "_11".
  const name = context.normalizedItemIds.get(displayMember);
  if (name === undefined) {
    context.addMessage(
      'warning',
      `Item "${item.id}": displayMember "${displayMember}" not found, skipping reference.`,
      item,
    );
    return '';
  }
  return emitExpression(`childValues.${name}`, context, {
    resultType: t.nullable(t.string),
    childValues: context.reifiedChildValuesByListItem.get(item),
  });
}
