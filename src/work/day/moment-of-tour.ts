import { isSameDay } from 'date-fns';
import { isSetDate, unsetDate } from '../../core/dates/date-tests';
import { minutesOfDay, startOfDayPlusMinutes } from '../../core/dates/times-of-day';
import type { TourData } from '../../core/entities/entity-types';

const minutesOfWholeDay = 1440;

/**
 * A tour names its breaks by minutes after the midnight of its day. One that goes on over midnight counts from 0 again
 * there.
 */
export function momentOfTour(tour: TourData, minutes = 0): Date {
  const isOfNextDay = minutes < minuteOfTurn(tour);
  const day = tour.Date ?? unsetDate;
  return startOfDayPlusMinutes(day, isOfNextDay ? minutes + minutesOfWholeDay : minutes);
}

/** Whether a day is the one at hand: that of a tour which goes on over midnight is, until the night's work is over. */
export function isDayAtHand(day: Date, tour: TourData | null): boolean {
  const now = new Date();
  if (isSameDay(day, now)) return true;
  return !!tour?.Date && isSameDay(day, tour.Date) && isSameDay(momentOfTour(tour, minutesOfDay(now)), now);
}

/** Half-way between the end of a night's work and its begin: it may take longer, and may begin earlier. */
function minuteOfTurn({ Begin, End }: TourData): number {
  if (!isSetDate(Begin) || !isSetDate(End)) return 0;
  const [begin, end] = [Begin, End].map(minutesOfDay);
  return end < begin ? (begin + end) / 2 : 0;
}
