import { addDays, max } from 'date-fns';
import { isSetDate } from '../../../core/dates/date-tests';
import { dayOfOffice } from '../../../core/dates/office-days';
import { addTimeOfDay, minutesOfDay, todayAtMidnight } from '../../../core/dates/times-of-day';
import type { Task } from '../../../core/entities/entity-types';

export interface AppointmentRange {
  readonly from: Date;
  readonly to: Date;
  /** The first and the last moment that can be asked for. */
  readonly min: Date;
  readonly max: Date;
}

const offeredDays = 365;

/**
 * The days that the call was planned for, as far as they are still to come; today for a call without any. A time frame that
 * ends earlier than it begins goes on over midnight.
 */
export function appointmentRange(call: Task | null): AppointmentRange {
  const today = todayAtMidnight();
  const { DateFrom, DateTo, TimeFrame1Start, TimeFrame1End } = call ?? {};
  const hasDays = isSetDate(DateFrom) && isSetDate(DateTo);
  const first = hasDays ? max([dayOfOffice(DateFrom), today]) : today;
  const last = hasDays ? max([dayOfOffice(DateTo), today]) : today;
  const from = atTimeOf(first, TimeFrame1Start);
  const to = atTimeOf(last, TimeFrame1End);
  const isOverMidnight = minutesOfDay(to) < minutesOfDay(from);
  return {
    from,
    to: isOverMidnight ? addDays(to, 1) : to,
    min: today,
    max: addDays(last, offeredDays),
  };
}

function atTimeOf(day: Date, time: Date | undefined): Date {
  return isSetDate(time) ? addTimeOfDay(day, time) : day;
}
