import { addDays, isSameDay, startOfDay } from 'date-fns';
import { isSetDate } from '../../core/dates/date-tests';
import type { Interruption } from '../../core/entities/entity-types';

/** Its day is the office's midnight: further west that is still the evening before, and the begin tells the day. */
export function dayOfInterruption({ Date: day, Arrival, Start }: Interruption): Date | undefined {
  const begin = [Arrival, Start].find(isSetDate);
  if (!day || !begin || isSameDay(begin, day)) return day;
  return begin > day && begin < addDays(day, 1) ? startOfDay(begin) : day;
}
