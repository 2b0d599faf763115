import { isSameDay } from 'date-fns';
import { isSetDate, unsetDate } from '../../core/dates/date-tests';
import { minutesOfDay } from '../../core/dates/times-of-day';
import type { Interruption, TourData } from '../../core/entities/entity-types';
import { sortBy } from '../../core/utility/records/lists';
import { beginOfInterruption, timeOfInterruption } from '../day/begin-of-interruption';
import type { InterruptionItem } from '../day/call-list-item';
import { isBeforeEndOf, isOnDayOf } from '../day/day-at-work';
import type { ListedTour } from './listed-tours';

/**
 * The interruptions of the listed tours; those of others are left out.
 *
 * @param unlisted the technician's other tours: one may be on the same day, with interruptions of its own
 */
export function interruptionItems(
  interruptions: readonly Interruption[],
  tours: readonly ListedTour[],
  unlisted: readonly TourData[],
): InterruptionItem[] {
  return withoutCopies(interruptions).flatMap((interruption): InterruptionItem[] => {
    const listed = findTour(interruption, tours, unlisted);
    if (!listed) return [];
    return [
      {
        Type: 'interruption',
        time: beginIn(listed.tour, interruption),
        sequenceNumber: interruption.reihenfolge,
        tourIndex: listed.tourIndex,
        status: interruption.State,
        relations: [],
        disabled: true,
        readonly: true,
        data: interruption,
      },
    ];
  });
}

/** When the answer to a new one was lost, the office's copy comes before its number: the technician's stands for both. */
function withoutCopies(interruptions: readonly Interruption[]): readonly Interruption[] {
  const entered = new Set(interruptions.filter(({ NR }) => NR < 0).map(({ ID }) => ID));
  return interruptions.filter(({ NR, ID }) => NR < 0 || !ID || !entered.has(ID));
}

/**
 * An interruption names its tour by number, one that the office hasn't planned yet by its place in the day. One that was
 * moved to another day names its old tour until it is planned anew.
 */
function findTour(
  interruption: Interruption,
  listed: readonly ListedTour[],
  unlisted: readonly TourData[],
): ListedTour | undefined {
  const { TourId, tagestour = 0 } = interruption;
  const all = [...listed.map(({ tour }) => tour), ...unlisted];
  const tours = sortBy(all, 'Date').filter((tour) => isWithinDayOf(tour, interruption));
  const own =
    tours.find(({ Nr }) => Nr === TourId) ??
    tours.find(({ DayTrip = 0 }) => DayTrip > 0 && DayTrip === tagestour);
  return listed.find(({ tour }) => (own ? tour.Nr === own.Nr : tours.includes(tour)));
}

/** Work may go on into the next day. Where none is planned, midnight mostly stands for no time at all. */
function isWithinDayOf(tour: TourData, interruption: Interruption): boolean {
  const begin = beginIn(tour, interruption);
  if (isSetDate(tour.Date) && isSameDay(tour.Date, begin)) return true;
  const hasTime = minutesOfDay(begin) > 0 || isBeforeEndOf(tour, begin);
  return hasTime && !!timeOfInterruption(interruption) && isOnDayOf(tour, begin);
}

function beginIn(tour: TourData, interruption: Interruption): Date {
  return beginOfInterruption(interruption, tour) ?? unsetDate;
}
