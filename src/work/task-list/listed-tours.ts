import type { TourData } from '../../core/entities/entity-types';
import { EnumTourStatus } from '../../core/entities/enums/resources/enum-tour-status';
import { hasFlags } from '../../core/utility/values/bit-flags';
import { sortBy } from '../../core/utility/records/lists';
import { beginOfTour } from '../day/calls-and-tours';

export interface ListedTour {
  readonly tour: TourData;
  /** Its place among the tours, from 1. */
  readonly tourIndex: number;
}

/** The tours that are not over, by their begin. The active one is always among them. */
export function listTours(tours: readonly TourData[], activeTour: TourData): ListedTour[] {
  const listed = tours.filter((tour) => tour.Nr === activeTour.Nr || !isOver(tour));
  return sortBy(listed, (a, b) => beginOfTour(a) - beginOfTour(b)).map((tour, at) => ({
    tour,
    tourIndex: at + 1,
  }));
}

function isOver({ Status = 0 }: TourData): boolean {
  return (
    hasFlags(Status, EnumTourStatus.tourstatus_workend) ||
    hasFlags(Status, EnumTourStatus.tourstatus_workendcanceled)
  );
}
