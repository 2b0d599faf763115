import { addDays, isSameDay, startOfDay } from 'date-fns';
import { isSetDate } from '../../core/dates/date-tests';
import { addTimeOfDay } from '../../core/dates/times-of-day';
import type { Interruption, TourData } from '../../core/entities/entity-types';
import { workingDayOf } from './day-at-work';

/**
 * When an interruption begins; one without a time has the midnight of its day. Its day is the office's midnight, which
 * further west is still the evening before, and it may be that of the tour whose work goes on over midnight. One that the
 * office has moved to another day may keep the old begin: of that only the time counts.
 */
export function beginOfInterruption(interruption: Interruption, tour: TourData | null): Date | undefined {
  const { Date: day } = interruption;
  const begin = timeOfInterruption(interruption);
  if (!isSetDate(day)) return begin;
  if (!begin) return day;
  const isWithinDay = begin >= day && begin < addDays(day, 1);
  const isOfDay = isWithinDay || [begin, workingDayOf(begin, tour)].some((date) => isSameDay(date, day));
  return isOfDay ? begin : addTimeOfDay(startOfDay(day), begin);
}

/** One that was made on the device has no planned arrival yet; one may have no time at all. */
export function timeOfInterruption({ Arrival, Start }: Interruption): Date | undefined {
  return [Arrival, Start].find(isSetDate);
}
