import { differenceInDays, differenceInMinutes, differenceInSeconds } from 'date-fns';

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
