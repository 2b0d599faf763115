import { set, setDay, startOfDay } from 'date-fns';
import { formatWithLocale } from '../../../core/dates/date-texts';

interface Shift {
  readonly start: string;
  readonly end: string;
}

/** Days in a row with the same hours. */
interface DayRun {
  readonly first: number;
  readonly last: number;
  readonly hours: string;
}

const daysOfWeek = 7;
const dayLength = 16;
const closed = '0000';

/**
 * The opening hours of a week, a line for each run of equal days: "Mo-Fr: 08:00 - 12:00 / 13:00 - 17:00". Days that are
 * closed have none.
 * @param text for each day from Monday on two shifts, each with its start and end as HHmm
 */
export function openingHoursLines(text: string): string[] {
  if (text.length !== daysOfWeek * dayLength) return [];
  return runsOf(text)
    .map(({ first, last, hours }) => ({ days: daysText(first, last), shifts: openShifts(hours) }))
    .filter(({ shifts }) => shifts.length > 0)
    .map(({ days, shifts }) => `${days}: ${shifts.map(shiftText).join(' / ')}`);
}

function runsOf(text: string): DayRun[] {
  const runs: DayRun[] = [];
  for (let day = 0; day < daysOfWeek; day++) {
    const hours = text.slice(day * dayLength, (day + 1) * dayLength);
    const run = runs.at(-1);
    if (run?.hours === hours) runs[runs.length - 1] = { ...run, last: day };
    else runs.push({ first: day, last: day, hours });
  }
  return runs;
}

function openShifts(hours: string): Shift[] {
  const [start1, end1, start2, end2] = [0, 4, 8, 12].map((at) => hours.slice(at, at + 4));
  const shifts = [
    { start: start1, end: end1 },
    { start: start2, end: end2 },
  ];
  return shifts.filter(({ start, end }) => start !== closed && end !== closed);
}

function daysText(first: number, last: number): string {
  return first === last ? dayName(first) : `${dayName(first)}-${dayName(last)}`;
}

/** @param day 0 is Monday */
function dayName(day: number): string {
  return formatWithLocale(setDay(new Date(), (day + 1) % daysOfWeek), 'EEEEEE');
}

function shiftText({ start, end }: Shift): string {
  return `${timeText(start)} - ${timeText(end)}`;
}

function timeText(time: string): string {
  const [hours, minutes] = [time.slice(0, 2), time.slice(2)].map(Number);
  return formatWithLocale(set(startOfDay(new Date()), { hours, minutes }), 'p');
}
