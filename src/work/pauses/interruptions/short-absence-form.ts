import { startOfDay, startOfMinute } from 'date-fns';
import { isSetDate } from '../../../core/dates/date-tests';
import { addTimeOfDay, minutesOfDay } from '../../../core/dates/times-of-day';
import type { Interruption, InterruptionType, TourData } from '../../../core/entities/entity-types';
import { beginOfInterruption } from '../../day/begin-of-interruption';
import { momentOfTour, workingDayOf } from '../../day/day-at-work';

/** The working copy of an interruption in a form. */
export interface ShortAbsenceModalData {
  readonly nr: number;
  readonly date: Date;
  readonly begin: Date;
  /** Minutes. */
  readonly duration: number;
  readonly text: string;
  readonly typeNr: number;
}

/** What a form closes with. */
export interface ShortAbsenceModalResult {
  readonly nr: number;
  readonly timeStamp: Date;
  /** Minutes. */
  readonly duration: number;
  readonly text: string;
  readonly interruptionTypeNo: number;
  /** It speaks of the interruption that was shown, not of a new one. */
  readonly confirmation: boolean;
}

/** The choice of no type in particular. */
export const defaultInterruptionNr = -1;

export function newModalData(now: Date): ShortAbsenceModalData {
  return {
    nr: 0,
    date: startOfDay(now),
    begin: now,
    duration: 30,
    text: '',
    typeNr: defaultInterruptionNr,
  };
}

export function interruptionToModalData(
  interruption: Interruption,
  tour: TourData | null,
): ShortAbsenceModalData {
  const { NR, Start, Arrival, Duration = 0, Text = '' } = interruption;
  // Once it has begun, its plan no longer counts.
  const reported = { ...interruption, Arrival: isSetDate(Start) ? Start : Arrival };
  const begin = beginOfInterruption(reported, tour) ?? new Date();
  const typeNr = interruption.InterruptionTypeNr ?? defaultInterruptionNr;
  return { nr: NR, date: startOfDay(begin), begin, duration: Duration, text: Text, typeNr };
}

export function modalDataToModalReturn(
  data: ShortAbsenceModalData,
  confirmation: boolean,
): ShortAbsenceModalResult {
  const { nr, duration, text, typeNr } = data;
  return { nr, timeStamp: beginOnDay(data), duration, text, interruptionTypeNo: typeNr, confirmation };
}

/** The time of one field on the day of the other. */
export function beginOnDay({ date, begin }: ShortAbsenceModalData): Date {
  return addTimeOfDay(startOfDay(date), begin);
}

/** Where no day can be chosen, a time after midnight is one of the same night's work. */
export function changeTime(
  { date, begin }: ShortAbsenceModalData,
  time: Date,
  tour: TourData | null,
): Pick<ShortAbsenceModalData, 'date' | 'begin'> {
  const day = workingDayOf(addTimeOfDay(startOfDay(date), begin), tour);
  const changed = momentOfTour({ Nr: 0, ...tour, Date: day }, minutesOfDay(time));
  return { date: startOfDay(changed), begin: changed };
}

/** A type that the server no longer has is shown as none. */
export function shownTypeNr({ typeNr }: ShortAbsenceModalData, types: readonly InterruptionType[]): number {
  return types.some(({ Nr }) => Nr === typeNr) ? typeNr : defaultInterruptionNr;
}

/** What the fields for the begin are bounded by. A bound after the begin itself would leave them without a choice. */
export function getEarliestBegin(begin: Date, minimumTime: Date | null, tour: TourData | null): Date | null {
  if (minimumTime && begin > minimumTime) return minimumTime;
  if (!isSetDate(tour?.Begin) || !isSetDate(tour.Departure)) return null;
  const beginOfTour = addTimeOfDay(startOfDay(tour.Departure), tour.Begin);
  return begin < beginOfTour ? null : beginOfTour;
}

export interface ReportLimits {
  readonly earliest: Date | null;
  readonly latest: Date | null;
}

export function isOutOfLimits(begin: Date, end: Date, { earliest, latest }: ReportLimits): boolean {
  const isTooEarly = earliest !== null && begin < startOfMinute(earliest);
  return isTooEarly || (latest !== null && end > latest);
}
