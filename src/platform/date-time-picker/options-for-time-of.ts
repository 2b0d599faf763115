import { startOfDay } from 'date-fns';
import { startOfDayPlusMinutes } from '../../core/dates/times-of-day';
import type { DateTimePickerOptions } from './date-time-picker-options';

const lastMinuteOfDay = 23 * 60 + 59;

/** What may be picked for a report of the day: nothing before the last report, and no later day than its. */
export function optionsForTimeOf(
  day: Date,
  now: Date,
  lastChange: Date | null,
  isEndOfTour: boolean,
): DateTimePickerOptions {
  const isLastChangePast = lastChange !== null && lastChange < now;
  const lastDay = lastChange && lastChange > day ? lastChange : day;
  const max = startOfDayPlusMinutes(lastDay, lastMinuteOfDay);
  const min = isLastChangePast ? lastChange : startOfDay(day);
  const defaultValue = isEndOfTour && !isLastChangePast ? max : min;
  return { min, max, defaultValue, disableCancel: true, showTitle: isEndOfTour };
}
