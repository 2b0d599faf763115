/*
 * Turns a field item into a number input or a text input, as the context's `isNumeric` decides.
 * Limits are described by rules, which name a validator type and, where its value can't be used as
 * it stands, the way to derive the limit. A number input takes the first active rule from each of
 * two ordered tables, a text input reads its two lengths directly. Both end in ruleLimit, which
 * gives a number, an expression or nothing.
 */
import { add } from '../../../core/utility/values/numbers';
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import { isExpression } from '../../form/expression';
import type { Dynamic, NumberInput, TextInput } from '../../form/pell-form';
import { readFlag, readNumber } from '../context/attribute-values';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { emitExpression, textConstant } from '../expressions/emit-expression';
import { valueReference } from '../expressions/references';
import type { TemplateElement } from '../template/template-element';
import { type CommonFields, commonFields } from './common-fields';

/** How a rule becomes a limit: from a constant, and from the value of another item. */
interface LimitRule {
  readonly type: string;
  /**
   * Gives undefined where the rule sets no limit after all. Without this function the number is
   * taken unchanged.
   */
  readonly ofConstant?: (value: number) => number | undefined;
  readonly ofReference?: (reference: string) => string;
}

/** "Greater than 5" is "at least 6", "greater than 5.5" at least 5.6. */
const next = (value: number, direction: 1 | -1) =>
  add(value, Number.isInteger(value) ? direction : direction * 0.1);
/**
 * For the reference `x` and "+" this gives `if x != null then x + 1 else null`, so an empty item
 * sets no limit. The step is 1 for whole and broken numbers alike, as the value isn't known during
 * the conversion.
 */
const nextOf = (reference: string, sign: '+' | '-') =>
  `if ${reference} != null then ${reference} ${sign} 1 else null`;

/** The first rule that the field has decides. */
const minimumRules: readonly LimitRule[] = [
  { type: '7' },
  { type: '5', ofConstant: (value) => next(value, 1), ofReference: (other) => nextOf(other, '+') },
  // Every number has a first digit: 0 is as long as 7.
  { type: '8', ofConstant: (length) => (length < 2 ? undefined : 10 ** (length - 1)) },
];
/**
 * "Smaller than 5" gives 4, "smaller than 5.5" gives 5.4, and a length of 3 gives 10 ** 3 - 1 =
 * 999. The order counts: a length is used only if neither of the other rules is active.
 */
const maximumRules: readonly LimitRule[] = [
  { type: '6' },
  { type: '4', ofConstant: (value) => next(value, -1), ofReference: (other) => nextOf(other, '-') },
  { type: '9', ofConstant: (length) => 10 ** length - 1 },
];

export function convertField(
  item: TemplateElement,
  context: ReportConversionContext,
): NumberInput | TextInput {
  const common = commonFields(item, context);
  // The attribute is read only if the common fields leave `readonly` undefined; a condition found
  // there goes first.
  const fields = { ...common, readonly: common.readonly ?? readFlag(item, 'readOnly', context) };
  return context.isNumeric(item) ? toNumberInput(item, fields, context) : toTextInput(item, fields, context);
}

function toNumberInput(
  item: TemplateElement,
  fields: Omit<CommonFields, 'readonly'> & Pick<NumberInput, 'readonly'>,
  context: ReportConversionContext,
): NumberInput {
  // This value only tells which attribute to read. Unless it is an expression the number is read
  // from the item again: from "default" if there was a default value, otherwise from "text".
  const { defaultValue } = fields;
  return {
    type: 'numberInput',
    ...fields,
    defaultValue: isExpression(defaultValue)
      ? defaultValue
      : readNumber(item, defaultValue === undefined ? 'text' : 'default', context),
    min: limitOf(item, minimumRules, 'greater or minLength', context),
    max: limitOf(item, maximumRules, 'smaller or maxLength', context),
  };
}

function toTextInput(
  item: TemplateElement,
  fields: Omit<CommonFields, 'readonly'> & Pick<TextInput, 'readonly'>,
  context: ReportConversionContext,
): TextInput {
  const useBarcodeScanner = readFlag(item, 'useBarcode', context);
  if (useBarcodeScanner && context.findActiveValidator(item, '10'))
    warn('useBarcode is not supported by number inputs in Pell Forms, falling back to text input.');
  // These rules compare values, and a text input takes over only the lengths of types "8" and "9".
  // The warning comes once, however many of the four are active.
  if (['4', '5', '6', '7'].some((type) => context.findActiveValidator(item, type)))
    warn('Greater/smaller validators are ignored if the item has no isNumeric validator.');
  // The rules for the lengths are given without functions, so a length of 3 stays 3 here, while a
  // number input makes it the limit 100 or 999. An empty `text` gives no default value.
  return {
    type: 'textInput',
    ...fields,
    defaultValue: fields.defaultValue ?? (item.text ? textConstant(item.text, context) : undefined),
    multiLine: readFlag(item, 'multiLine', context),
    useBarcodeScanner,
    minLength: ruleLimit(item, { type: '8' }, context),
    maxLength: ruleLimit(item, { type: '9' }, context),
  };

  function warn(message: string): void {
    context.addMessage('warning', `Item "${item.id}": ${message}`, item);
  }
}

function limitOf(
  item: TemplateElement,
  rules: readonly LimitRule[],
  kind: string,
  context: ReportConversionContext,
): Dynamic<number> | undefined {
  // Filtering keeps the order of the table, so the first entry is the one that decides. With types
  // "5" and "8" both active, "5" sets the minimum and a warning tells of the other.
  const active = rules.filter(({ type }) => context.findActiveValidator(item, type));
  if (active.length > 1)
    context.addMessage(
      'warning',
      `Item "${item.id}": The converter does not support multiple ${kind} validators on the same item.`,
      item,
    );
  return active.length ? ruleLimit(item, active[0], context) : undefined;
}

function ruleLimit(
  item: TemplateElement,
  { type, ofConstant = (value) => value, ofReference = (reference) => reference }: LimitRule,
  context: ReportConversionContext,
): Dynamic<number> | undefined {
  const rule = context.findActiveValidator(item, type);
  if (!rule) return undefined;
  // The ids are asked before the value is read as a number: if an item has the id "5", a rule with
  // the value "5" refers to that item.
  if (context.normalizedItemIds.has(rule.value ?? '')) {
    const reference = valueReference(rule.value!, context)!;
    return emitExpression(ofReference(reference), context, { resultType: t.nullable(t.number) });
  }
  const value = readNumber(rule, 'value', context);
  // Compared with undefined, not by truth, so that 0 remains a limit.
  return value === undefined ? undefined : ofConstant(value);
}
