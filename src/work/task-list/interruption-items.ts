import { isSameDay, startOfDay } from 'date-fns';
import { unsetDate } from '../../core/dates/date-tests';
import { addTimeOfDay, minutesOfDay } from '../../core/dates/times-of-day';
import type { Interruption, TourData } from '../../core/entities/entity-types';
import { sortBy } from '../../core/utility/records/lists';
import type { InterruptionItem } from '../day/call-list-item';
import { beginOfInterruption, dayOfInterruption } from '../day/day-of-interruption';
import { momentOfTour } from '../day/moment-of-tour';
import type { ListedTour } from './listed-tours';

/**
 * The interruptions of the tours' days; those of other days are left out.
 *
 * @param unlisted the technician's other tours: one may be on the same day, with interruptions of its own
 */
export function interruptionItems(
  interruptions: readonly Interruption[],
  tours: readonly ListedTour[],
  unlisted: readonly TourData[],
): InterruptionItem[] {
  const listed = withoutCopies(interruptions).filter(
    (interruption) => !unlisted.some((tour) => isCountedTo(tour, interruption)),
  );
  return listed.flatMap((interruption): InterruptionItem[] => {
    const tour = findTour(interruption, tours);
    if (!tour) return [];
    return [
      {
        Type: 'interruption',
        time: timeOf(interruption),
        sequenceNumber: interruption.reihenfolge,
        tourIndex: tour.tourIndex,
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

/** One that was moved to another day names its old tour until the office has planned it anew. */
function isCountedTo(tour: TourData, interruption: Interruption): boolean {
  if (tour.Nr !== interruption.TourId) return false;
  return isOnDayOf(tour, interruption) || isAfterMidnightOf(tour, interruption);
}

/** Of several tours in a day, the interruption names its own by number. */
function findTour(interruption: Interruption, tours: readonly ListedTour[]): ListedTour | undefined {
  const { tagestour = 0 } = interruption;
  const ofNight = tours.find(({ tour }) => isAfterMidnightOf(tour, interruption));
  if (ofNight) return ofNight;
  const ofDay = tours.filter(({ tour }) => isOnDayOf(tour, interruption));
  return ofDay.length > 1 ? sortBy(ofDay, ['tour', 'Begin'])[tagestour - 1] : ofDay[0];
}

function isOnDayOf(tour: TourData, interruption: Interruption): boolean {
  const day = dayOfInterruption(interruption);
  return !!day && !!tour.Date && isSameDay(tour.Date, day);
}

/** A night's work goes on into the next day, unless the office counts the interruption to another tour. */
function isAfterMidnightOf(tour: TourData, interruption: Interruption): boolean {
  const { TourId } = interruption;
  if (!tour.Date || (TourId && TourId !== tour.Nr) || !beginOfInterruption(interruption)) return false;
  const time = timeOf(interruption);
  return !isSameDay(tour.Date, time) && isSameDay(momentOfTour(tour, minutesOfDay(time)), time);
}

function timeOf(interruption: Interruption): Date {
  const day = dayOfInterruption(interruption) ?? unsetDate;
  const begin = beginOfInterruption(interruption);
  return begin ? addTimeOfDay(startOfDay(day), begin) : day;
}
