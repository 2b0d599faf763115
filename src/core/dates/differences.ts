// Each from its own file: the index would bring to the first page what all others use of it.
import { differenceInDays } from 'date-fns/differenceInDays';
import { differenceInMinutes } from 'date-fns/differenceInMinutes';
import { differenceInSeconds } from 'date-fns/differenceInSeconds';

/* The earlier time comes first; what is left of the last unit is cut off. */

export function secondsBetween(from: Date, to: Date): number {
  return differenceInSeconds(to, from);
}

export function minutesBetween(from: Date, to: Date): number {
  return differenceInMinutes(to, from);
}

export function daysBetween(from: Date, to: Date): number {
  return differenceInDays(to, from);
}
