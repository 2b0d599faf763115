import { isSameDay, startOfDay, subDays } from 'date-fns';
import { isSetDate, unsetDate } from '../../core/dates/date-tests';
import { MinutesPer } from '../../core/dates/time-units';
import { minutesOfDay, startOfDayPlusMinutes } from '../../core/dates/times-of-day';
import type { TourData } from '../../core/entities/entity-types';

/*
 * A day at work is no calendar day: what is done after midnight counts to the day on which the work began. The day
 * turns half-way between the end of its tour and the next begin, as work may take longer and may begin earlier, but four
 * hours after that end at the latest: whoever reports something then has forgotten it.
 */

/** The day that a moment counts to. */
export function workingDayOf(moment: Date, tour: TourData | null): Date {
  const day = startOfDay(moment);
  return minutesOfDay(moment) < minuteOfTurn(tour, longestOvertime) ? subDays(day, 1) : day;
}

/** Whether another day at work has come since. The tour of now may have other hours. */
export function isOfEarlierDay(moment: Date, tour: TourData | null, tourOfNow = tour): boolean {
  return workingDayOf(moment, tour) < workingDayOf(new Date(), tourOfNow);
}

/** Whether a moment lies within the tour's day, or in the night that it goes on into. */
export function isOnDayOf(tour: TourData, moment: Date): boolean {
  const { Date: day } = tour;
  return isSetDate(day) && [moment, workingDayOf(moment, tour)].some((date) => isSameDay(date, day));
}

/** Whether the tour is planned to last longer. */
export function isBeforeEndOf(tour: TourData, moment: Date): boolean {
  return isSetDate(tour.End) && moment < momentOfTour(tour, minutesOfDay(tour.End));
}

/** A tour names its breaks by minutes after a midnight: that of its day or, where it goes on, the next one. */
export function momentOfTour(tour: TourData, minutes = 0): Date {
  const isOfNextDay = minutes < minuteOfTurn(tour);
  return startOfDayPlusMinutes(tour.Date ?? unsetDate, isOfNextDay ? minutes + MinutesPer.day : minutes);
}

export function isWithoutHours({ Begin, End }: TourData): boolean {
  return Number(Begin ?? 0) === Number(End ?? 0);
}

/** Where nobody has planned the hours, work may take a little longer than the day. */
const usualTurn = 30;
const longestOvertime = 4 * MinutesPer.hour;

/** How far into the next day a tour reaches: half-way to the next begin, or so long after its end at the most. */
function minuteOfTurn(tour: TourData | null, longest = Infinity): number {
  if (!isSetDate(tour?.Begin) || !isSetDate(tour.End) || isWithoutHours(tour)) return usualTurn;
  const [begin, end] = [tour.Begin, tour.End].map(minutesOfDay);
  const timeOff = (begin - end + MinutesPer.day) % MinutesPer.day;
  const turn = end + Math.min(timeOff / 2, longest);
  return end < begin ? turn : Math.max(0, turn - MinutesPer.day);
}
