import { isDateString, isDateTimeMinuteString, isTimeString } from '../../../core/dates/date-tests';
import { readIsoDate } from '../../../core/dates/read-iso-date';

/** "2024-09-14", read as that day in UTC; null for any other text. */
export function parseDateText(text: string): Date | null {
  return isDateString(text) ? readIsoDate(text) : null;
}

/** "07:43", read as that time of the first day in UTC. */
export function parseTimeText(text: string): Date | null {
  return isTimeString(text) ? readIsoDate(`1970-01-01T${text}Z`) : null;
}

/** "2024-09-14T07:43", read in UTC. */
export function parseDateTimeText(text: string): Date | null {
  return isDateTimeMinuteString(text) ? readIsoDate(`${text}Z`) : null;
}
