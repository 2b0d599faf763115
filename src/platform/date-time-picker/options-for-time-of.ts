import { startOfDay } from 'date-fns';
import { startOfDayPlusMinutes } from '../../core/dates/times-of-day';
import type { DateTimePickerOptions } from './date-time-picker-options';

const lastMinuteOfDay = 23 * 60 + 59;

/**
 * What may be picked for a report of the day: nothing before the day or before the last report, and no later day than
 * its. A last report that lies ahead of the clock was made by a wrong clock, and sets no lower limit.
 */
export function optionsForTimeOf(
  day: Date,
  now: Date,
  lastChange: Date | null,
  isEndOfTour: boolean,
): DateTimePickerOptions {
  const earliest = startOfDay(day);
  const isLimitedByLastChange = lastChange !== null && lastChange < now && lastChange > earliest;
  const lastDay = lastChange && lastChange > day ? lastChange : day;
  const max = startOfDayPlusMinutes(lastDay, lastMinuteOfDay);
  const min = isLimitedByLastChange ? lastChange : earliest;
  const defaultValue = isEndOfTour && !isLimitedByLastChange ? max : min;
  return { min, max, defaultValue, disableCancel: true, showTitle: isEndOfTour };
}
