import { format } from 'date-fns';
import { isValidDate } from './date-tests';

/** As dates go to the server: local time with its offset, 2024-03-05T14:07:09+01:00. */
export function toLocalIsoSeconds(date: Date): string {
  return isValidDate(date) ? format(date, "yyyy-MM-dd'T'HH:mm:ssxxx") : '';
}

/** As date-time inputs hold it: 2024-03-05T14:07. */
export function toLocalIsoMinutes(date: Date): string {
  return isValidDate(date) ? format(date, "yyyy-MM-dd'T'HH:mm") : '';
}

/** UTC with milliseconds: 2024-03-05T13:07:09.000Z. */
export function toIsoString(date: Date): string {
  return isValidDate(date) ? date.toISOString() : '';
}
