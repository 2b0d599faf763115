import { isValidDate } from '../../core/dates/date-tests';
import { toLocalIsoMinutes } from '../../core/dates/iso-texts';
import type { DateCastNode, NowNode } from '../../state/oxel/definitions/condition-node';

/**
 * Reads an ISO 8601 text as web platforms do: a day alone is midnight UTC, a time without offset local time.
 * A day that its month lacks is no date here, while some engines count on into the next month.
 */
export function readIsoDate(text: string): Date | null {
  const date = new Date(text);
  return isValidDate(date) && namesRealDay(text) ? date : null;
}

/** Local date texts of one form sort as the times do, so conditions compare them as texts. */
export function writeCastDate(date: Date, func: DateCastNode['func']): string {
  const text = toLocalIsoMinutes(date);
  if (func === 'date') return text.slice(0, -'THH:mm'.length);
  return func === 'time' ? text.slice(-'HH:mm'.length) : text;
}

/** Moved by the local clock: a day later is the same time tomorrow, also when summer time begins tonight. */
export function movedNow({ args }: NowNode): Date {
  const now = new Date();
  if (!args) return now;
  const sign = args.subtract ? -1 : 1;
  if (args.day) now.setDate(now.getDate() + sign * args.day);
  if (args.hour) now.setHours(now.getHours() + sign * args.hour);
  if (args.minute) now.setMinutes(now.getMinutes() + sign * args.minute);
  return now;
}

function namesRealDay(text: string): boolean {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text) ?? [];
  return day === undefined || Number(day) <= new Date(Date.UTC(Number(year), Number(month), 0)).getUTCDate();
}
