import { toNumber } from '../context/attribute-values';
import type { ReportConversionContext } from '../context/report-conversion-context';
import type { TemplateElement } from '../template/template-element';
import { findDateAndTime } from './date-and-time';
import { quoteLiteral } from './quote-literal';
import { valueReference } from './references';

const comparisons: Readonly<Record<string, string>> = { '4': '<', '5': '>', '6': '<=', '7': '>=' };

/**
 * The condition under which the rule is kept.
 * @param subject how the expression reads the value of the item
 */
export function translateRule(
  rule: TemplateElement,
  item: TemplateElement,
  subject: string,
  context: ReportConversionContext,
): string | undefined {
  const { value = '' } = rule;
  const operand = operandOf(rule, item, context);
  // Numbers are counted and matched as they are written, without the signs of any language.
  const text = context.isNumeric(item) ? `toJson(${subject})` : subject;
  switch (rule.type) {
    case '0':
      return `${subject} != null`;
    case '1':
      return `${subject} != null and matchesRegex(${text}, ${quoteLiteral(toRegularExpression(value))})`;
    case '2':
      return `${subject} == ${operand}`;
    case '3':
      return `${subject} != ${operand}`;
    case '4':
    case '5':
    case '6':
    case '7': {
      const comparison = `${subject} != null and ${subject} ${comparisons[rule.type]} ${operand}`;
      return context.normalizedItemIds.has(value) ? `${operand} == null or (${comparison})` : comparison;
    }
    case '8':
      return `${subject} != null and length(${text}) >= ${operand}`;
    case '9':
      return `${subject} == null or length(${text}) <= ${operand}`;
    case '10':
      context.addMessage('warning', '"Value is numerical" validators are not supported by Pell Forms.', rule);
      return undefined;
    default:
      return undefined;
  }
}

/** What the value is compared with: another value, or a constant of the item's own kind. */
function operandOf(rule: TemplateElement, item: TemplateElement, context: ReportConversionContext): string {
  const { value = '' } = rule;
  if (context.normalizedItemIds.has(value)) return valueReference(value, context)!;
  const isNumber = context.isNumeric(item) || ['4', '5', '6', '7', '8', '9'].includes(rule.type ?? '');
  return (
    (item.$type === 'check' && truthValueOf(value)) ||
    (item.$type === 'datetime' && dateTimeCall(item.type, value)) ||
    (isNumber && toNumber(value)?.toString()) ||
    quoteLiteral(value)
  );
}

function truthValueOf(value: string): string | undefined {
  return { '1': 'true', true: 'true', '0': 'false', false: 'false' }[value.toLowerCase()];
}

function dateTimeCall(type: string | undefined, value: string): string | undefined {
  const { date, time } = findDateAndTime(value);
  if (type === '0' && date && time) return `dateTime('${date}', '${time}')`;
  if (type === '1' && date) return `date('${date}')`;
  return type === '2' && time ? `time('${time}')` : undefined;
}

/** In the patterns of the designer a capital X is a letter, "#" a digit and "?" any character. */
function toRegularExpression(pattern: string): string {
  const expression = pattern.replace(/[/\-\\^$*+.()|[\]{}]/g, '\\$&').replace(/X+|#+|\?+/g, (run) => {
    const [placeholder] = run;
    const repetition = run.length > 1 ? `{${run.length}}` : '';
    return `${placeholders[placeholder]}${repetition}`;
  });
  return `^${expression}$`;
}

const placeholders: Readonly<Record<string, string>> = { X: '[a-zA-Z]', '#': '\\d', '?': '.' };
