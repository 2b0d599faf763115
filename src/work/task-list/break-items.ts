import { addMinutes } from 'date-fns';
import type { Task, TourData } from '../../core/entities/entity-types';
import type { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { sortBy } from '../../core/utility/records/lists';
import type { BreakItem, BreakItemData } from '../day/call-list-item';
import { momentOfTour } from '../day/day-at-work';
import { BreakType } from '../pauses/break-type';
import type { ListedTour } from './listed-tours';

/** A break as its tour holds it. Times are minutes after the midnight of the tour's day, 0 where none is set. */
interface PlannedBreak {
  readonly breakType: BreakType;
  readonly begin: number;
  readonly minutes: number;
  /** When it really began and ended. */
  readonly start?: number;
  readonly end?: number;
  readonly status?: EnumTaskStatus;
}

/**
 * The breaks of a tour, each at its place among the calls.
 *
 * @param calls the tour's calls in their order
 * @param breaksAsCalls the break proper has a time window and a place of its own in the order, as calls have
 */
export function breakItems(
  { tour, tourIndex }: ListedTour,
  calls: readonly Task[],
  breaksAsCalls: boolean,
): BreakItem[] {
  const breaks = plannedBreaks(tour, breaksAsCalls);
  const sequences = getBreakSequences(tour, breaks, calls, breaksAsCalls);
  return breaks.map((planned) => {
    const data = breakItemData(tour, planned, breaksAsCalls);
    return {
      Type: 'break',
      breakType: planned.breakType,
      time: data.start,
      sequenceNumber: sequences.get(planned),
      tourIndex,
      status: planned.status,
      relations: [],
      disabled: true,
      readonly: true,
      data,
    };
  });
}

function plannedBreaks(tour: TourData, breaksAsCalls: boolean): PlannedBreak[] {
  const kinds = [BreakType.Break, BreakType.Absence, BreakType.Jam] as const;
  const breaks = kinds.map((breakType) => ({
    breakType,
    begin: tour[`Break${breakType}` as const] ?? 0,
    minutes: tour[`Break${breakType}Minutes` as const] ?? 0,
    status: tour[`Break${breakType}Status` as const],
    ...(breakType === BreakType.Break && { start: tour.Break1Start, end: tour.Break1End }),
  }));
  return breaks.filter(
    (planned) =>
      planned.minutes > 0 && planned.begin > 0 && (!isLikeCall(planned, breaksAsCalls) || planned.start),
  );
}

/** Where the breaks stand in the order of the tour's calls. */
function getBreakSequences(
  tour: TourData,
  breaks: readonly PlannedBreak[],
  calls: readonly Task[],
  breaksAsCalls: boolean,
): Map<PlannedBreak, number> {
  const sequences = new Map<PlannedBreak, number>();
  let next = (calls.at(-1)?.TourSequence ?? 0) + 1;
  const timed = breaks.map((planned) => ({ planned, begin: momentOfTour(tour, planned.begin) }));
  for (const { planned, begin } of sortBy(timed, 'begin')) {
    const callAfter = calls.find(({ TourArrival }) => Number(TourArrival) > Number(begin));
    if (isLikeCall(planned, breaksAsCalls)) sequences.set(planned, firstFreeSequence(calls));
    else sequences.set(planned, callAfter ? (callAfter.TourSequence ?? 0) : next++);
  }
  return sequences;
}

function firstFreeSequence(calls: readonly Task[]): number {
  return calls.reduce((free, { TourSequence }) => (TourSequence === free ? free + 1 : free), 1);
}

function breakItemData(tour: TourData, planned: PlannedBreak, breaksAsCalls: boolean): BreakItemData {
  const start = momentOfTour(tour, planned.start || planned.begin);
  const reportedEnd = momentOfTour(tour, planned.end);
  return {
    start,
    // Until it ends itself, the end of an earlier break may stand there.
    end: planned.end && reportedEnd > start ? reportedEnd : addMinutes(start, planned.minutes),
    duration: planned.minutes,
    status: planned.status,
    tourNr: tour.Nr,
    ...(isLikeCall(planned, breaksAsCalls) && {
      timeWindowStart: momentOfTour(tour, tour.Break1),
      timeWindowEnd: momentOfTour(tour, tour.Break3),
    }),
  };
}

function isLikeCall({ breakType }: PlannedBreak, breaksAsCalls: boolean): boolean {
  return breaksAsCalls && breakType === BreakType.Break;
}
