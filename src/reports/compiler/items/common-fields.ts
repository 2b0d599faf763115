/*
 * Builds the properties that inputs share from an item, its matching label and its active
 * validators. Rules that the kind of item can't honour are reported first; then the helpers write
 * the expressions, which the context checks later. Attributes that the item lacks leave their
 * property undefined, except for the label, which becomes an empty text.
 */
import type { Expression } from '../../form/expression';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { valueTypeOf } from '../context/value-types';
import { bindingText } from '../expressions/binding-text';
import { textConstant } from '../expressions/emit-expression';
import { errorMessageOf } from '../expressions/error-message';
import { negatedCondition } from '../expressions/references';
import { requireAttribute, type TemplateElement } from '../template/template-element';

/** What all inputs have in common. */
export interface CommonFields {
  readonly id: string;
  readonly label: string;
  readonly hidden?: Expression;
  readonly readonly?: Expression;
  /**
   * True or undefined, never false: "&& true" reduces the validator that was found.
   */
  readonly mandatory?: true;
  /** A constant is the text as the designer wrote it. */
  readonly defaultValue?: string;
  readonly errorMessage?: Expression;
}

export function commonFields(item: TemplateElement, context: ReportConversionContext): CommonFields {
  warnOfUselessRules(item, context);
  const label = context.matchingLabels.get(item);
  return {
    hidden: negatedCondition(item, 'visibleIf', context),
    id: formIdOf(item, context),
    label: label ? labelText(label, context) : '',
    mandatory: context.findActiveValidator(item, '0') && true,
    defaultValue: bindingText(item.default, 'raw', context, valueTypeOf(item, context)),
    readonly: negatedCondition(item, 'enabledIf', context),
    errorMessage: errorMessageOf(item, context),
  };
}

/**
 * The item must have an id that the context has normalized; the assertions would otherwise let
 * undefined through as a string.
 */
export function formIdOf({ id }: TemplateElement, context: ReportConversionContext): string {
  return context.normalizedItemIds.get(id!)!;
}

/**
 * Bound data goes before the fixed text. The "text" attribute is required only when "default" is
 * empty or holds nothing but unknown references.
 */
export function labelText(label: TemplateElement, context: ReportConversionContext): string {
  return (
    bindingText(label.default, 'displayString', context) ??
    textConstant(requireAttribute(label, 'text'), context)
  );
}

/**
 * Only adds messages and removes no rule. For example, type 8 on a "check" item gets the first
 * warning, while type 5 on a "datetime" item gets none.
 */
function warnOfUselessRules(item: TemplateElement, context: ReportConversionContext): void {
  const { id, $type } = item;
  const hasOneOf = (types: readonly string[]) =>
    types.some((type) => context.findActiveValidator(item, type));
  if ($type !== 'field' && hasOneOf(['8', '9', '10']))
    context.addMessage(
      'warning',
      `Item "${id}": The converter only supports minLength/maxLength/numeric validators on text/number fields.`,
      item,
    );
  if ($type !== 'field' && $type !== 'datetime' && hasOneOf(['4', '5', '6', '7']))
    context.addMessage(
      'warning',
      `Item "${id}": The converter only supports greater/smaller validators on text/number/datetime fields.`,
      item,
    );
}
