import { startOfDay } from 'date-fns';
import { addTimeOfDay, minutesOfDay } from '../../../core/dates/times-of-day';
import type { Interruption, InterruptionType, TourData } from '../../../core/entities/entity-types';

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

export function interruptionToModalData(interruption: Interruption): ShortAbsenceModalData {
  const { NR, Date: day = new Date(), Start = day, Duration = 0, Text = '' } = interruption;
  const typeNr = interruption.InterruptionTypeNr ?? defaultInterruptionNr;
  return { nr: NR, date: day, begin: Start, duration: Duration, text: Text, typeNr };
}

export function modalDataToModalReturn(
  { nr, date, begin, duration, text, typeNr }: ShortAbsenceModalData,
  confirmation: boolean,
): ShortAbsenceModalResult {
  const timeStamp = addTimeOfDay(startOfDay(date), begin);
  return { nr, timeStamp, duration, text, interruptionTypeNo: typeNr, confirmation };
}

/** A type that the server no longer has is shown as none. */
export function shownTypeNr({ typeNr }: ShortAbsenceModalData, types: readonly InterruptionType[]): number {
  return types.some(({ Nr }) => Nr === typeNr) ? typeNr : defaultInterruptionNr;
}

/** What the fields for the begin are bounded by. */
export function getEarliestBegin(begin: Date, minimumTime: Date | null, tour: TourData | null): Date | null {
  if (minimumTime && begin > minimumTime) return minimumTime;
  return tour?.Begin && tour.Departure ? addTimeOfDay(startOfDay(tour.Departure), tour.Begin) : null;
}

export interface ReportLimits {
  /** Of this only the time of day counts. */
  readonly earliest: Date | null;
  readonly latest: Date | null;
}

export function isOutOfLimits(begin: Date, end: Date, { earliest, latest }: ReportLimits): boolean {
  const isTooEarly = earliest !== null && minutesOfDay(begin) < minutesOfDay(earliest);
  return isTooEarly || (latest !== null && end > latest);
}
