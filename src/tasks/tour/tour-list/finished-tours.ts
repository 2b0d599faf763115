import type { TourData } from '../../../core/entities/entity-types';
import { EnumTourStatus } from '../../../core/entities/enums/resources/enum-tour-status';
import { sortBy } from '../../../core/utility/records/lists';

/** The tours whose working day has ended and was not paused or cancelled, the latest day first. */
export function finishedTours(tours: readonly TourData[]): TourData[] {
  const finished = tours.filter(({ Status = 0 }) => {
    const status = Number(Status);
    return status >= EnumTourStatus.tourstatus_workend && status < EnumTourStatus.tourstatus_paused;
  });
  return sortBy(finished, (a, b) => Number(b.Date ?? 0) - Number(a.Date ?? 0), 'Begin');
}
