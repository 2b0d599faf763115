import { set, startOfToday } from 'date-fns';
import { isTimeString } from './date-tests';
import { WeekDay } from './time-units';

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

/** Now, with the hours and minutes of a text "HH:mm" that is known to be one. */
export function timeTextToDate(text: string): Date {
  const [hours, minutes] = text.split(':').map(Number);
  return set(new Date(), { hours, minutes });
}

export function timeStringToDateOn(text: unknown, day = new Date()): Date | null {
  if (!isTimeString(text)) return null;
  const [hours, minutes] = text.split(':').map(Number);
  return set(day, { hours, minutes, seconds: 0, milliseconds: 0 });
}

export function minutesOfDay(date: Date): number {
  return date.getHours() * 60 + date.getMinutes();
}

/** Some day of that name near today, to write the name with. */
export function dateOfWeekday(name: string): Date {
  const today = new Date();
  const weekday = Object.values<string>(WeekDay).indexOf(name) + 1;
  return set(today, { date: today.getDate() + weekday - today.getDay() });
}
