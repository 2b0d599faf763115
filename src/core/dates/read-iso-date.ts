import { isValidDate } from './date-tests';
import { toIsoString } from './iso-texts';

/**
 * Reads an ISO 8601 text as web platforms do: a day alone is midnight UTC, a time without offset local time.
 * A day that its month lacks is no date here, while some engines count on into the next month.
 */
export function readIsoDate(text: string): Date | null {
  const date = new Date(text);
  return isValidDate(date) && namesRealDay(text) ? date : null;
}

function namesRealDay(text: string): boolean {
  const [day] = /^\d{4}-\d{2}-\d{2}/.exec(text) ?? [];
  return !day || toIsoString(new Date(day)).startsWith(day);
}
