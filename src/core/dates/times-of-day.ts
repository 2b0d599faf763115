import { isSameDay, set, startOfDay, startOfToday } from 'date-fns';
import { asSetDate, isTimeString } from './date-tests';

/*
 * Times of day are set on the clock, never added to midnight: the day on which the clocks change has 23 or
 * 25 hours.
 */

export function todayAtMidnight(): Date {
  return startOfToday();
}

export function startOfDayPlusMinutes(date: Date, minutes: number): Date {
  return set(date, { hours: 0, minutes, seconds: 0, milliseconds: 0 });
}

/** The date moved on by the time of day of another one. */
export function addTimeOfDay(date: Date, time: Date): Date {
  return set(date, {
    hours: date.getHours() + time.getHours(),
    minutes: date.getMinutes() + time.getMinutes(),
    seconds: date.getSeconds() + time.getSeconds(),
    milliseconds: date.getMilliseconds() + time.getMilliseconds(),
  });
}

/** A mere time of day is kept on the first day of the epoch: here it becomes that time of a day. Others stay. */
export function momentOnDay(time: Date, day: Date): Date {
  return isSameDay(time, new Date(1970, 0, 1)) ? addTimeOfDay(startOfDay(day), time) : time;
}

export function timeStringToDateOn(text: unknown, day = new Date()): Date | null {
  if (!isTimeString(text)) return null;
  const [hours, minutes] = text.split(':').map(Number);
  return asSetDate(set(day, { hours, minutes, seconds: 0, milliseconds: 0 }));
}

export function minutesOfDay(date: Date): number {
  return date.getHours() * 60 + date.getMinutes();
}
