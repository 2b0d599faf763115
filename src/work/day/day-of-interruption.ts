import { addDays, isSameDay, startOfDay } from 'date-fns';
import { isSetDate } from '../../core/dates/date-tests';
import type { Interruption } from '../../core/entities/entity-types';

/** Its day is the office's midnight: further west that is still the evening before, and the begin tells the day. */
export function dayOfInterruption(interruption: Interruption): Date | undefined {
  const { Date: day } = interruption;
  const begin = beginOfInterruption(interruption);
  if (!isSetDate(day)) return undefined;
  if (!begin || isSameDay(begin, day)) return day;
  return begin > day && begin < addDays(day, 1) ? startOfDay(begin) : day;
}

/** One that was made on the device has no planned arrival yet; one may have no time at all. */
export function beginOfInterruption({ Arrival, Start }: Interruption): Date | undefined {
  return [Arrival, Start].find(isSetDate);
}
