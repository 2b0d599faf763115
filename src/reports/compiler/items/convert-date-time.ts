/*
 * Builds a date, time or date-time input from one item, depending on its type. The default value
 * and both limits are first brought into one shape, with a date, a time and the two joined, from
 * which the input takes its part. A limit comes from an active validator: a constant is parsed and
 * moved if it is exclusive, while the id of another item becomes an expression that serves for
 * each part. What can't be carried over exactly is told in a warning.
 */
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import { type Expression, isExpression } from '../../form/expression';
import type { DateInput, DateTimeInput, TimeInput } from '../../form/pell-form';
import type { ReportConversionContext } from '../context/report-conversion-context';
import {
  addDaysToText,
  addMinutesToDateTime,
  addMinutesToText,
  type DateAndTime,
  findDateAndTime,
} from '../expressions/date-and-time';
import { emitExpression } from '../expressions/emit-expression';
import { valueReference } from '../expressions/references';
import type { TemplateElement } from '../template/template-element';
import { commonFields } from './common-fields';

/** A limit, as far as the rule tells it: an input takes the part that fits it. */
interface Limit extends DateAndTime {
  /**
   * Only there if the text has both a date and a time, so an input for date and time can tell a
   * full limit from half a one.
   */
  readonly dateTime?: string;
  /** The value of another item. */
  readonly expression?: Expression;
}

export function convertDateTime(
  item: TemplateElement,
  context: ReportConversionContext,
): DateTimeInput | DateInput | TimeInput {
  const { defaultValue: given, ...common } = commonFields(item, context);
  const now = () => emitExpression('now()', context, { resultType: t.string });
  const preset = isExpression(given) ? { expression: given } : readDefault(given);
  warnOfLooseLimits(item, context);
  const lower = limitOf(item, '7', '5', 1, context);
  const upper = limitOf(item, '6', '4', -1, context);
  // An expression goes before the parsed part, and `now()` comes last: a date input whose default
  // holds only a time starts with the current date. `now` is a function so that its expression is
  // emitted only in that case. The limits have no such fallback and may stay undefined.
  const fieldsFor = (part: 'date' | 'time' | 'dateTime') => ({
    ...common,
    defaultValue: preset.expression ?? preset[part] ?? now(),
    min: lower.expression ?? lower[part],
    max: upper.expression ?? upper[part],
  });
  if (item.type === '1') return { type: 'dateInput', ...fieldsFor('date') };
  if (item.type === '2') return { type: 'timeInput', ...fieldsFor('time') };
  if (item.type !== '0')
    context.addMessage(
      'error',
      `Item "${item.id}": Unknown DateTime mode "${item.type}"; falling back to date-time.`,
      item,
    );
  // Without a full date-time the limit's date or time is handed over on its own. With one, both
  // are left out, as `min` or `max` already holds them. A limit that is an expression has neither,
  // so these fields are undefined then.
  return {
    type: 'dateTimeInput',
    ...fieldsFor('dateTime'),
    ...(!lower.dateTime && { minDate: lower.date, minTime: lower.time }),
    ...(!upper.dateTime && { maxDate: upper.date, maxTime: upper.time }),
  };
}

function readDefault(text = ''): Limit {
  const { date, time } = findDateAndTime(text);
  return { date, time, dateTime: date && time && `${date}T${time}` };
}

/** An exclusive limit becomes the next day or minute inside. */
function limitOf(
  item: TemplateElement,
  inclusive: string,
  exclusive: string,
  direction: 1 | -1,
  context: ReportConversionContext,
): Limit {
  const inclusiveRule = context.findActiveValidator(item, inclusive);
  // If both kinds are active the inclusive rule wins, and the exclusive one has no effect on the
  // limit.
  const rule = inclusiveRule ?? context.findActiveValidator(item, exclusive);
  if (!rule) return {};
  const { value = '' } = rule;
  // The value of another item isn't known yet, so nothing is shifted here and an exclusive rule
  // acts like an inclusive one.
  if (context.normalizedItemIds.has(value)) {
    const reference = valueReference(value, context)!;
    return { expression: emitExpression(reference, context, { resultType: t.nullable(t.string) }) };
  }
  // "Greater than 10:00" has the shift 1 and becomes "at least 10:01"; "smaller than 10:00" has -1
  // and becomes "at most 09:59". A full date-time moves by a minute too, not by a day.
  const shift = inclusiveRule ? 0 : direction;
  const { date, time, dateTime } = readDefault(value);
  return {
    date: date && addDaysToText(date, shift),
    time: time && addMinutesToText(time, shift),
    dateTime: dateTime && addMinutesToDateTime(dateTime, shift),
  };
}

function warnOfLooseLimits(item: TemplateElement, context: ReportConversionContext): void {
  const ruleOf = (type: string) => context.findActiveValidator(item, type);
  // Only the exclusive rules are looked at first, since an inclusive one alone loses nothing. One
  // warning at most is added for each item: the mixed case hides the one about references.
  const [greater, smaller] = [ruleOf('5'), ruleOf('4')];
  if ((greater && ruleOf('7')) || (smaller && ruleOf('6')))
    warn(
      'The converter does not support both inclusive and exclusive greater/smaller validators on the same field.',
    );
  else if ([greater, smaller].some((rule) => context.normalizedItemIds.has(rule?.value ?? '')))
    warn('Greater/smaller validation referencing other fields is treated as being inclusive.');

  function warn(message: string): void {
    context.addMessage('warning', `Item "${item.id}": ${message}`, item);
  }
}
