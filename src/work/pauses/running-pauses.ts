import type { Store } from '@ngxs/store';
import { isSetDate } from '../../core/dates/date-tests';
import type { Interruption, TourData } from '../../core/entities/entity-types';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { selectLastReport } from '../../state/app/app.selectors';
import { selectActiveEntity } from '../../state/entities/entities.selectors';
import { getActiveBreak, type RunningBreak } from './breaks/running-break';

export interface RunningAbsence {
  readonly nr: number;
  readonly begin: Date;
}

/** What the technician has begun and not ended. */
export interface RunningPauses {
  readonly tourBreak: RunningBreak | null;
  readonly absence: RunningAbsence | null;
}

/**
 * The records alone tell what runs: it goes on after a restart, and the office can end it, too.
 *
 * @param lastReport the one before the report that is being made
 */
export function findRunningPauses(
  store: Store,
  tour: TourData | null,
  lastReport = store.selectSnapshot(selectLastReport),
): RunningPauses {
  const absence = store.selectSnapshot(selectActiveEntity('Interruption'));
  return {
    tourBreak: tour && getActiveBreak(tour, lastReport),
    absence: isRunning(absence) ? toRunningAbsence(absence) : null,
  };
}

export function isRunning(absence: Interruption | null): absence is Interruption {
  return absence?.State === EnumTaskStatus.task_status_05_arrival;
}

export function toRunningAbsence({ NR, Start }: Interruption): RunningAbsence {
  return { nr: NR, begin: isSetDate(Start) ? Start : new Date() };
}
