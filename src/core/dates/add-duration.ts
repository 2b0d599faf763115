import { add, type Duration } from 'date-fns';
import { isValidDate } from './date-tests';

const isoDuration =
  /^P(?=[-\dT])(?:(-?\d+)Y)?(?:(-?\d+)M)?(?:(-?\d+)W)?(?:(-?\d+)D)?(?:T(?=[-\d])(?:(-?\d+(?:[.,]\d+)?)H)?(?:(-?\d+(?:[.,]\d+)?)M)?(?:(-?\d+(?:[.,]\d+)?)S)?)?$/;

/**
 * Adds milliseconds, or an ISO 8601 duration such as "PT1H30M" by its calendar units. Workflows compute durations, and
 * what they compute may lie before the date: "PT-5M".
 */
export function addDuration(date: Date, duration: number | string | null | undefined): Date | null {
  const parsed = typeof duration === 'number' ? { seconds: duration / 1000 } : parseIsoDuration(duration);
  const later = parsed && add(date, parsed);
  return isValidDate(later) ? later : null;
}

function parseIsoDuration(text: string | null | undefined): Duration | null {
  const parts = isoDuration.exec(text?.trim() ?? '');
  if (!parts) return null;
  const [years, months, weeks, days, hours, minutes, seconds] = parts
    .slice(1)
    .map((part: string | undefined) => Number((part ?? '0').replace(',', '.')));
  return { years, months, weeks, days, hours, minutes, seconds };
}
