import { min, startOfDay } from 'date-fns';
import { MinutesPer } from '../../core/dates/time-units';
import { startOfDayPlusMinutes } from '../../core/dates/times-of-day';
import type { TourData } from '../../core/entities/entity-types';
import type { DateTimePickerOptions } from '../../platform/date-time-picker/date-time-picker-options';
import { workingDayOf } from '../day/day-at-work';

export interface Occasion {
  readonly now: Date;
  /** For which the report is. */
  readonly day: Date;
  /** Tells when the day is over. */
  readonly tour: TourData | null;
  /** The time that was given out last. */
  readonly lastReport: Date | null;
  readonly isWorkEnd: boolean;
}

/**
 * What the technician is asked when he reports something; null where it happens now. That is so until the day at work is
 * over, also for a call of a day to come: the office may put it off while he is on his way.
 */
export function questionOfTime(occasion: Occasion): DateTimePickerOptions | null {
  const { now, day, tour, lastReport, isWorkEnd } = occasion;
  const isOver = startOfDay(day) < workingDayOf(now, tour);
  // One of the two was told by a wrong clock, and only the technician knows which.
  const isAhead = lastReport !== null && lastReport > now;
  if (!isOver && !isAhead) return null;

  const firstDay = startOfDay(min([day, now]));
  const earliest = lastReport && !isAhead && lastReport > firstDay ? lastReport : firstDay;
  // Whoever confirms without a look has neither worked all night nor ended before his last call.
  const forgotten = isWorkEnd && earliest === firstDay ? lastMinuteOf(day) : earliest;
  return {
    min: earliest,
    max: isAhead ? lastMinuteOf(lastReport) : now,
    defaultValue: isOver ? forgotten : now,
    disableCancel: true,
    showTitle: isWorkEnd,
  };
}

function lastMinuteOf(day: Date): Date {
  return startOfDayPlusMinutes(day, MinutesPer.day - 1);
}
