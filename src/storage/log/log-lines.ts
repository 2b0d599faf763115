import { subDays } from 'date-fns/subDays';
import { isValidDate, isDateString } from '../../core/dates/date-tests';
import { toLocalIsoDay } from '../../core/dates/iso-texts';
import { readDate } from '../../core/dates/server-dates';
import { stringifyValue } from '../../core/utility/records/json';

const daysKept = 5;

export function formatMessage(text: string, date: Date): string {
  return `${date.toISOString()}: ${text}`;
}

export function describeError(error: unknown): string {
  const { name, message, stack } = (error ?? {}) as Partial<Error>;
  if (name && message !== undefined && stack !== undefined) return `${name} | ${message} | ${stack}`;
  try {
    return stringifyValue(error);
  } catch {
    // A record that holds itself has no JSON text.
    return `${name ?? 'Error'} | ${message ?? String(error)}`;
  }
}

export function getLogFileName(day: Date): string {
  return `${toLocalIsoDay(day)}.txt`;
}

/** The local day of a log file, null for a file that is none. */
export function convertLogFileNameToDate(fileName: string): Date | null {
  const day = fileName.replace('.txt', '');
  const date = isDateString(day) ? readDate(day) : null;
  return isValidDate(date) ? date : null;
}

/** As files and errors are named: whatever comes before it is outdated. */
export function firstDayKept(now: Date): string {
  return toLocalIsoDay(subDays(now, daysKept));
}

/** Files of other names don't belong here. */
export function isOutdated(fileName: string, now: Date): boolean {
  return !convertLogFileNameToDate(fileName) || fileName < firstDayKept(now);
}
