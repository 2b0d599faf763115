import { addDays, clamp, isWithinInterval, subDays } from 'date-fns';

/** Work may go on over midnight, and a clock tells no day: the time is meant on the day on which it can have been. */
export function startBetween(time: Date, earliest: Date, latest: Date): Date {
  const limits = { start: earliest, end: latest };
  const days = [time, subDays(time, 1), addDays(time, 1)];
  return days.find((date) => isWithinInterval(date, limits)) ?? clamp(time, limits);
}
