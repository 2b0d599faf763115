import { minutesOfDay, startOfDayPlusMinutes } from '../../core/dates/times-of-day';
import type { TourData } from '../../core/entities/entity-types';

const minutesOfWholeDay = 1440;

/**
 * A tour names its breaks by minutes after the midnight of its day. One that goes on over midnight counts from 0 again
 * there.
 */
export function momentOfTour(tour: TourData, minutes = 0): Date {
  const isOfNextDay = minutes < minuteOfTurn(tour);
  const day = tour.Date ?? new Date(0);
  return startOfDayPlusMinutes(day, isOfNextDay ? minutes + minutesOfWholeDay : minutes);
}

/** Half-way between the end of a night's work and its begin: it may take longer, and may begin earlier. */
function minuteOfTurn({ Begin, End }: TourData): number {
  if (!Begin || !End) return 0;
  const [begin, end] = [Begin, End].map(minutesOfDay);
  return end < begin ? (begin + end) / 2 : 0;
}
