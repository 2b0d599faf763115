import { addDays, isSameDay } from 'date-fns';
import { isSetDate } from '../../core/dates/date-tests';
import { dayOfOffice } from '../../core/dates/office-days';
import { addTimeOfDay } from '../../core/dates/times-of-day';
import type { Interruption, TourData } from '../../core/entities/entity-types';
import { workingDayOf } from './day-at-work';

/**
 * When an interruption begins; one without a time has the midnight of its day, which may be that of the tour whose work
 * goes on over midnight. One that the office has moved to another day may keep the old begin: of that only the time counts.
 */
export function beginOfInterruption(interruption: Interruption, tour: TourData | null): Date | undefined {
  const { Date: midnight } = interruption;
  const begin = timeOfInterruption(interruption);
  if (!isSetDate(midnight)) return begin;
  const day = dayOfOffice(midnight);
  if (!begin) return day;
  const isWithinDay = begin >= midnight && begin < addDays(midnight, 1);
  const isOfDay = isWithinDay || [begin, workingDayOf(begin, tour)].some((date) => isSameDay(date, day));
  return isOfDay ? begin : addTimeOfDay(day, begin);
}

/** One that was made on the device has no planned arrival yet; one may have no time at all. */
export function timeOfInterruption({ Arrival, Start }: Interruption): Date | undefined {
  return [Arrival, Start].find(isSetDate);
}
