import { isSetDate, isValidDate } from './date-tests';

/** A value on its way out: null for a date that nobody has set, which would else arrive as a day of 1970. */
export function toSentValue(value: unknown): unknown {
  if (!(value instanceof Date)) return value;
  return isSetDate(value) ? toLocalIsoSeconds(value) : null;
}

/** As dates go to the server: local time with its offset, 2024-03-05T14:07:09+01:00. */
export function toLocalIsoSeconds(date: Date): string {
  if (!isValidDate(date)) return '';
  return `${toLocalIsoMinutes(date)}:${digits(date.getSeconds())}${offsetOf(date)}`;
}

/** As date-time inputs hold it: 2024-03-05T14:07. */
export function toLocalIsoMinutes(date: Date): string {
  if (!isValidDate(date)) return '';
  return `${toLocalIsoDay(date)}T${digits(date.getHours())}:${digits(date.getMinutes())}`;
}

/** The day here, 2024-03-05. */
export function toLocalIsoDay(date: Date): string {
  if (!isValidDate(date)) return '';
  return `${digits(date.getFullYear(), 4)}-${digits(date.getMonth() + 1)}-${digits(date.getDate())}`;
}

/** UTC with milliseconds: 2024-03-05T13:07:09.000Z. */
export function toIsoString(date: Date): string {
  return isValidDate(date) ? date.toISOString() : '';
}

function offsetOf(date: Date): string {
  const minutes = Math.trunc(-date.getTimezoneOffset());
  const amount = Math.abs(minutes);
  return `${minutes < 0 ? '-' : '+'}${digits(Math.trunc(amount / 60))}:${digits(amount % 60)}`;
}

function digits(number: number, length = 2): string {
  return String(number).padStart(length, '0');
}
