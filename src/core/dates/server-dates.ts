// Each from its own file: the index would bring to the first page what all others use of it.
import { isSameDay } from 'date-fns/isSameDay';
import { parseISO } from 'date-fns/parseISO';
import { startOfDay } from 'date-fns/startOfDay';
import { asSetDate, isDateString, isSetDate, isTimeString, isValidDate, unsetDate } from './date-tests';

/** The day on which the server dates a mere time of day. */
const serverTimeDay = '1899-12-30';
const epochDay = '1970-01-01';
const dayFirst = /^(\d{1,2})([./-])(\d{1,2})\2(\d{2}|\d{4})(?:,? +(\d{1,2})(:\d{2}(?::\d{2})?))?$/;

/** How servers fill a date-time field that nobody has set. In one for times of day the second is midnight. */
const emptyDateTime = /^(0001-01-01|1899-12-30)(T00:00:00|$)/;
/** Beside year 1 this is how the unset date itself is stored. */
const emptyTime = /^(0001-01-01(T00:00:00|$)|1970-01-01T00:00:00(\.0+)?Z$)/;

/**
 * The moment of a date-time field; what says nothing is the unset date. Such fields may hold a mere time of day as well:
 * it is kept on 1970-01-01, one of the server's own time day by the clock it shows, any other from before 1970 as the
 * instant its offset says. The server writes ISO texts; those of a workflow may be a mere "14:30", or begin with the day.
 */
export function normalizeServerDate(value: unknown): Date {
  return readMoment(value, emptyDateTime) ?? unsetDate;
}

/** The time of a field that holds times of day. */
export function normalizeServerTime(value: unknown): Date {
  const time = readMoment(value, emptyTime);
  return time ? asSetDate(time) : unsetDate;
}

/** The local start of the day of a date field, which may be written day first; null for no date. */
export function parseDayMonthYear(value: unknown): Date | null {
  const date = typeof value === 'string' ? readDay(value) : value;
  const day = isValidDate(date) ? startOfDay(date) : null;
  return day && day > epochMidnight() ? day : null;
}

/** Reads a text as a date, also one written day first. A day without a time is that day here, whatever the time zone. */
export function readDate(text: string): Date {
  const iso = dayFirstToIso(text) ?? text;
  return isDateString(iso) ? parseISO(iso) : new Date(iso);
}

function readMoment(value: unknown, empty: RegExp): Date | null {
  if (typeof value === 'string') return empty.test(value) ? null : readMomentText(value);
  const date = isValidDate(value) ? value : new Date(value as number);
  return isSetDate(date) ? date : null;
}

function readMomentText(text: string): Date | null {
  const date = isTimeString(text) ? new Date(`${epochDay}T${text}`) : readDate(moveToEpochDay(text));
  return isValidDate(date) ? date : null;
}

function moveToEpochDay(text: string): string {
  if (text.startsWith(serverTimeDay)) return epochDay + text.slice(10, 19);
  return isBeforeEpoch(text) ? epochDay + text.slice(10) : text;
}

function readDay(text: string): Date {
  return readDate(text.includes('T00:00:00') ? text.slice(0, 19) : text);
}

/** By the clock of this place. */
function epochMidnight(): Date {
  return new Date(1970, 0, 1);
}

/** 17.05.2024, 17/5/24 or 17-05-2024 as 2024-05-17, a time behind it as T14:30; null for any other text. */
function dayFirstToIso(text: string): string | null {
  const parts = dayFirst.exec(text.trim());
  if (!parts) return null;
  const [, day, , month, year, hours, minutes] = parts;
  const century = String(new Date().getFullYear()).slice(0, 2);
  const iso = `${year.padStart(4, century)}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  if (!isValidDate(parseISO(iso))) return null;
  return hours ? `${iso}T${hours.padStart(2, '0')}${minutes}` : iso;
}

/**
 * Midnight on the epoch's day, written in UTC, is an instant of 1969 east of Greenwich: such a text means
 * what it says and is no date before the epoch.
 */
function isBeforeEpoch(text: string): boolean {
  if (!/^\d{4}-([^T]*$|.{5}T)/.test(text) || Number(text.slice(0, 4)) >= 1970) return false;
  return !isSameDay(readDate(text), epochMidnight());
}
