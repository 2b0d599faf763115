import { isSetDate } from '../dates/date-tests';
import { memoize } from '../utility/functions/memoize';
import { withoutBinaryRest } from '../utility/values/numbers';

/* Making one of these takes far longer than using it. */
const numberFormat = memoize(
  (locale: string, options: Intl.NumberFormatOptions) => new Intl.NumberFormat(locale, options),
);
const dateFormat = memoize(
  (locale: string, options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options),
);

/** What is no number has no text. */
export function formatNumber(value: unknown, locale: string, options: Intl.NumberFormatOptions = {}): string {
  const number = value === null || value === '' ? Number.NaN : Number(value);
  return Number.isNaN(number) ? '' : numberFormat(locale, options).format(withoutBinaryRest(number));
}

/** What stands between thousands and hundreds. */
export function groupSignOf(locale: string): string {
  return formatNumber(1_000_000, locale).charAt(1);
}

/** What stands before decimals. */
export function decimalSignOf(locale: string): string {
  return formatNumber(0.5, locale).charAt(1);
}

/** A date that nobody has set has none either. */
export function formatDate(date: unknown, locale: string, options: Intl.DateTimeFormatOptions = {}): string {
  return isSetDate(date) ? dateFormat(locale, options).format(date) : '';
}
