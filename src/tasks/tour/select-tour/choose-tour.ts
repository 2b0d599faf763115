import { isSameDay } from 'date-fns';
import { isSetDate } from '../../../core/dates/date-tests';
import type { Task, TourData } from '../../../core/entities/entity-types';
import { EnumTourDataAbsence } from '../../../core/entities/enums/resources/enum-tour-data-absence';
import { EnumTourStatus } from '../../../core/entities/enums/resources/enum-tour-status';
import { hasFlags } from '../../../core/utility/values/bit-flags';
import { beginOfTour, isStatusUnderWay, isTourPaused } from '../../../work/day/calls-and-tours';
import { isBeforeEndOf, isOnDayOf, isWithoutHours } from '../../../work/day/day-at-work';

/** The tour to work on now: one under way before one of today that is yet to begin. */
export function chooseTour(tours: readonly TourData[], driverNr: number, now: Date): TourData | null {
  const candidates = tours.filter((tour) => isOpenNow(tour, now) && isFreeFor(driverNr, tour));
  return candidates.reduce<TourData | null>(
    (best, tour) => (best && !comesBefore(tour, best, now) ? best : tour),
    null,
  );
}

/** The tour is of another day, and its records know of no work. */
export function isLeftOver(tour: TourData, calls: readonly Task[], now: Date): boolean {
  const isOfOtherDay = isSetDate(tour.Date) && !isSameDay(tour.Date, now);
  return isOfOtherDay && !isStarted(tour) && !isTourPaused(tour) && !hasCallUnderWay(tour, calls);
}

/** Not every workflow reports the begin of work. */
function hasCallUnderWay({ Nr }: TourData, calls: readonly Task[]): boolean {
  return calls.some(({ TourNr, Status }) => TourNr === Nr && isStatusUnderWay(Status));
}

function isOpenNow(tour: TourData, now: Date): boolean {
  const isToday = tour.Date !== undefined && isSameDay(tour.Date, now);
  // A night's work may begin after midnight, too.
  const isLate = isOnDayOf(tour, now) && isBeforeEndOf(tour, now);
  return !isAbsence(tour) && !isEnded(tour) && (isToday || isStarted(tour) || isLate);
}

/** A tour under way belongs to its driver. */
function isFreeFor(driverNr: number, tour: TourData): boolean {
  return driverNr <= 0 || !isStarted(tour) || [0, driverNr].includes(currentDriver(tour));
}

function comesBefore(a: TourData, b: TourData, now: Date): boolean {
  if (isStarted(a) !== isStarted(b)) return isStarted(a);
  const [beginA, beginB] = [Number(a.Begin ?? 0), Number(b.Begin ?? 0)];
  if (isStarted(a)) return beginA < beginB;
  // Last night's work may begin late, but a stand-by that nobody needed gives way to the morning's tour.
  if (Number(a.Date) !== Number(b.Date)) return timeFromBegin(a, now) < timeFromBegin(b, now);
  if (currentDriver(a) > 0 !== currentDriver(b) > 0) return currentDriver(a) > 0;
  if (beginA === beginB || isWithoutHours(a)) return false;
  return isWithoutHours(b) || beginA < beginB;
}

function timeFromBegin(tour: TourData, now: Date): number {
  return isWithoutHours(tour) ? Infinity : Math.abs(Number(now) - beginOfTour(tour));
}

function isAbsence({ Type = 0 }: TourData): boolean {
  return Type >= EnumTourDataAbsence.tourdata_absence_01 && Type <= EnumTourDataAbsence.tourdata_absence_49;
}

function isStarted({ Status = 0 }: TourData): boolean {
  return hasFlags(Status, EnumTourStatus.tourstatus_workstart);
}

function isEnded({ Status = 0 }: TourData): boolean {
  return hasFlags(Status, EnumTourStatus.tourstatus_workend);
}

function currentDriver({ TourDriverCurrentNr = 0 }: TourData): number {
  return TourDriverCurrentNr;
}
