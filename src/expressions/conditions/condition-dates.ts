import { isSetDate, isValidDate } from '../../core/dates/date-tests';
import { toLocalIsoMinutes, toLocalIsoSeconds } from '../../core/dates/iso-texts';
import type { DateCastNode, NowNode } from '../../state/oxel/definitions/condition-node';

/** Conditions read dates as texts only; with its offset the text names the same moment. */
export function asDateText(value: unknown): unknown {
  return isValidDate(value) ? toLocalIsoSeconds(value) : value;
}

/** Such a date is empty. Compared with others it is the beginning of 1970, which workflows rely on. */
export function isUnsetDate(value: unknown): boolean {
  return isValidDate(value) && !isSetDate(value);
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
