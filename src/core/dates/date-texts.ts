import { format, formatDistance } from 'date-fns';
import { currentDateLocaleCode, dateLocaleOf } from './date-locale';
import { isDateString, isDateTimeMinuteString, isSetDate } from './date-tests';
import { readDate } from './server-dates';
import { timeStringToDateOn } from './times-of-day';

/** Writes a date by a pattern such as "yyyy-MM-dd" or "Pp"; no date gives no text. */
export function formatWithLocale(date: Date, pattern: string, localeCode = currentDateLocaleCode()): string {
  return isSetDate(date) ? format(date, pattern, { locale: dateLocaleOf(localeCode) }) : '';
}

/** A date, or one of the texts that date and time inputs hold, in the short form of the language. */
export function autoFormatDate(value: unknown): unknown {
  if (value instanceof Date) return formatWithLocale(value, 'P');
  if (isDateString(value)) return formatWithLocale(readDate(value), 'P') || value;
  if (isDateTimeMinuteString(value)) return formatWithLocale(readDate(value), 'Pp') || value;
  const time = timeStringToDateOn(value);
  return time ? formatWithLocale(time, 'p') : value;
}

/** "in 5 minutes", "5 minutes ago". */
export function formatRelativeDistance(date: Date, base: Date | null = null): string {
  const locale = dateLocaleOf(currentDateLocaleCode());
  return isSetDate(date) ? formatDistance(date, base ?? new Date(), { addSuffix: true, locale }) : '';
}
