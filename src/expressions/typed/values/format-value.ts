/*
 * Turns a value into text by its run-time type, going into lists and records and joining the
 * parts. Texts are tried as date, time and date with time before they are left alone, and the
 * `Intl` formats come from one memoized set for each locale.
 */
import { isPlainObject } from '../../../core/utility/values/type-tests';
import { memoizeWithOptions } from '../support/memoize-with-options';
import { parseDateText, parseDateTimeText, parseTimeText } from './date-time-texts';
import type { ExpressionValue } from './expression-value';

/**
 * UTC has to match the parsers, which read texts in UTC; a zone west of it would show 2024-09-14
 * as the day before.
 */
const dateFields = { year: 'numeric', month: '2-digit', day: '2-digit', timeZone: 'UTC' } as const;
const timeFields = { hour: '2-digit', minute: '2-digit', timeZone: 'UTC' } as const;

const formatsOf = memoizeWithOptions((locale: string) => ({
  number: new Intl.NumberFormat(locale, { maximumFractionDigits: 3 }),
  date: new Intl.DateTimeFormat(locale, dateFields),
  time: new Intl.DateTimeFormat(locale, timeFields),
  dateTime: new Intl.DateTimeFormat(locale, { ...dateFields, ...timeFields }),
}));

/** Any value as a text in the language of the user; a text that is no date or time stays as it is. */
export function formatValue(value: ExpressionValue, locale: string): string {
  switch (typeof value) {
    case 'string':
      return formatText(value, locale);
    case 'number':
      return formatsOf(locale).number.format(value);
    case 'boolean':
      return value ? '☒' : '☐';
  }
  if (value == null) return '';
  if (Array.isArray(value)) return joinTexts(value.map((item: ExpressionValue) => formatValue(item, locale)));
  // `JSON.stringify` returns `undefined` for a function or a symbol, hence the fallback.
  if (!isPlainObject(value)) return JSON.stringify(value) ?? '';
  return joinTexts(
    Object.entries(value).map(([key, item]) => `${key}: ${formatValue(item as ExpressionValue, locale)}`),
  );
}

function formatText(text: string, locale: string): string {
  const date = parseDateText(text);
  if (date) return formatsOf(locale).date.format(date);
  const time = parseTimeText(text);
  if (time) return formatsOf(locale).time.format(time);
  const dateTime = parseDateTimeText(text);
  return dateTime ? formatsOf(locale).dateTime.format(dateTime) : text;
}

/** A semicolon where commas stand inside already. */
function joinTexts(texts: readonly string[]): string {
  // In German, 1.5 and 2 become "1,5; 2", as "1,5, 2" would be hard to read.
  return texts.join(texts.some((text) => text.includes(',')) ? '; ' : ', ');
}
