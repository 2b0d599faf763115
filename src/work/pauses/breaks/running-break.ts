import { differenceInHours, subHours } from 'date-fns';
import { MinutesPer } from '../../../core/dates/time-units';
import { minutesOfDay } from '../../../core/dates/times-of-day';
import type { TourData } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { MobileSendTimeStampType } from '../../../sync/messages/working-time/mobile-send-time-stamp';
import { isTourPaused } from '../../day/calls-and-tours';
import { momentOfTour } from '../../day/day-at-work';
import { BreakType } from '../break-type';

/** The kinds that a tour keeps in fields of its own. */
export type TourBreakType = Exclude<BreakType, BreakType.Interruption>;

interface BreakTimeStamps {
  readonly begin: MobileSendTimeStampType;
  readonly end: MobileSendTimeStampType;
}

/** A break that has begun and not ended. */
export interface RunningBreak {
  readonly type: TourBreakType;
  readonly tourNr: number;
  readonly begin: Date;
}

/** What tells the server of a break. */
export const breakTimeStamps: Readonly<Record<TourBreakType, BreakTimeStamps>> = {
  [BreakType.Break]: {
    begin: MobileSendTimeStampType.PausenBeginn,
    end: MobileSendTimeStampType.PausenEnde,
  },
  [BreakType.Absence]: {
    begin: MobileSendTimeStampType.AllgAbwesenheitBeginn,
    end: MobileSendTimeStampType.AllgAbwesenheitEnde,
  },
  [BreakType.Jam]: { begin: MobileSendTimeStampType.StauBeginn, end: MobileSendTimeStampType.StauEnde },
};

const kinds: readonly TourBreakType[] = [BreakType.Break, BreakType.Absence, BreakType.Jam];

export function isBeginOfBreak(event: MobileSendTimeStampType): boolean {
  return kinds.some((kind) => breakTimeStamps[kind].begin === event);
}

/** Whether a break's begin or end would change nothing: one that runs has begun, and any other is over. */
export function isKnownAlready(event: MobileSendTimeStampType, tour: TourData): boolean {
  const type = kinds.find((kind) => Object.values(breakTimeStamps[kind]).includes(event));
  return type !== undefined && isRunning(type, tour) === isBeginOfBreak(event);
}

/** What the tour's record tells of a running break. `lastReport` is the time that was given out last. */
export function getActiveBreak(tour: TourData, lastReport: Date | null = null): RunningBreak | null {
  const type = kinds.find((kind) => isRunning(kind, tour));
  return type ? { type, tourNr: tour.Nr, begin: getBegin(type, tour, lastReport) } : null;
}

function isRunning(type: TourBreakType, tour: TourData): boolean {
  return isTourPaused(tour) && tour[`Break${type}Status`] === EnumTaskStatus.task_status_05_arrival;
}

export function getBreakMinutes(type: TourBreakType, tour: TourData): number {
  return tour[`Break${type}Minutes`] ?? 0;
}

/**
 * The record holds the minute alone. Mostly the break was reported last, which also tells the second, and the day where a
 * tour is worked on for longer. The office writes the minute by its own clock, which may be hours ahead of the phone's.
 */
function getBegin(type: TourBreakType, tour: TourData, lastReport: Date | null): Date {
  const minute = (type === BreakType.Break && tour.Break1Start) || tour[`Break${type}`] || 0;
  const begin = momentOfTour(tour, minute);
  if (!lastReport) {
    const hoursAhead = differenceInHours(begin, new Date(), { roundingMethod: 'ceil' });
    return subHours(begin, Math.max(0, hoursAhead));
  }
  const isByOfficeClock =
    lastReport.getMinutes() === minute % MinutesPer.hour &&
    Math.abs(differenceInHours(lastReport, begin)) < 12;
  return isByOfficeClock || minutesOfDay(lastReport) === minute ? lastReport : begin;
}
