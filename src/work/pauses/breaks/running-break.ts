import type { TourData } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { EnumTourStatus } from '../../../core/entities/enums/resources/enum-tour-status';
import { hasFlags } from '../../../core/utility/values/bit-flags';
import { momentOfTour } from '../../day/moment-of-tour';
import { BreakType } from '../break-type';

/** The kinds that a tour keeps in fields of its own. */
export type TourBreakType = Exclude<BreakType, BreakType.Interruption>;

/** A break that has begun and not ended. */
export interface RunningBreak {
  readonly type: TourBreakType;
  readonly tourNr: number;
  readonly begin: Date;
}

const kinds: readonly TourBreakType[] = [BreakType.Break, BreakType.Absence, BreakType.Jam];

/** What the tour's record tells of a running break: its begin to the minute. */
export function getActiveBreak(tour: TourData): RunningBreak | null {
  const isPaused = hasFlags(
    tour.Status ?? 0,
    EnumTourStatus.tourstatus_paused,
    EnumTourStatus.tourstatus_workstart,
  );
  const type = kinds.find((kind) => tour[`Break${kind}Status`] === EnumTaskStatus.task_status_05_arrival);
  return isPaused && type ? { type, tourNr: tour.Nr, begin: getBreakStartFromType(type, tour) } : null;
}

export function getBreakStartFromType(type: TourBreakType, tour: TourData): Date {
  return momentOfTour(tour, type === BreakType.Break ? tour.Break1Start : tour[`Break${type}`]);
}

export function getBreakMinutes(type: TourBreakType, tour: TourData): number {
  return tour[`Break${type}Minutes`] ?? 0;
}
