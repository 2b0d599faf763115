import { isDateString, isDateTimeMinuteString, isTimeString } from '../../core/dates/date-tests';

/*
 * What a preset text gives an input for dates or times; a date with time serves them all. Any other text gives nothing.
 */

export function dateTimeIn(text: string | null): string | undefined {
  return isDateTimeMinuteString(text) ? text : undefined;
}

export function dateIn(text: string | null): string | undefined {
  const date = isDateTimeMinuteString(text) ? text.split('T')[0] : text;
  return isDateString(date) ? date : undefined;
}

export function timeIn(text: string | null): string | undefined {
  const time = isDateTimeMinuteString(text) ? text.split('T')[1] : text;
  return isTimeString(time) ? time : undefined;
}
