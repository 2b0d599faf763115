import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { max } from 'date-fns';
import { toIsoString } from '../../core/dates/iso-texts';
import { todayAtMidnight } from '../../core/dates/times-of-day';
import type { Task, TourData } from '../../core/entities/entity-types';
import { SyncContext } from '../../core/entities/sync-context';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { SetLastStateChangeTimestamp } from '../../state/app/app.actions';
import { selectLastReport } from '../../state/app/app.selectors';
import { selectWorkLevels } from '../../state/oxel/work-levels.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { SyncContextService } from '../../sync/data/sync-context.service';
import { getTaskDate } from '../day/calls-and-tours';
import { findRunningPauses } from '../pauses/running-pauses';
import { questionOfTime } from './question-of-time';

/**
 * Tells when something happened that goes to the server: mostly now, but the technician has to say so once the day at
 * work is over. No report may lie before the one given out last.
 */
@Injectable({ providedIn: 'root' })
export class TimestampService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly syncContext = inject(SyncContextService);
  private readonly dateTime = inject(DateTimePickerService);
  private readonly logFile = inject(FileLogService);

  async getCallTimestamp(call: Task, processGuid: string): Promise<Date> {
    const timestamp = await this.getTimestamp(call, processGuid);
    this.dispatchTimestampChange(timestamp);
    return timestamp;
  }

  async getTourTimestamp(tour: TourData, isWorkEnd: boolean, given?: Date): Promise<Date> {
    const timestamp = given ?? (await this.getTimeOn(tour.Date ?? todayAtMidnight(), tour, isWorkEnd));
    this.dispatchTimestampChange(timestamp);
    return timestamp;
  }

  /** A call of the pool has no day yet: it is taken over now. */
  async getTimestamp(call: Task, processGuid: string): Promise<Date> {
    if (this.syncContext.getContextOf({ guid: processGuid }) === SyncContext.CallPool) return new Date();
    const tour = this.findTour(call, processGuid);
    return this.getTimeOn(getTaskDate(call, tour), tour);
  }

  /** Outside a tour the context knows the technician alone, and his first tour may be that of any day. */
  private findTour({ TourNr }: Task, parentGuid: string): TourData | null {
    const levels = this.store.selectSnapshot(selectWorkLevels(parentGuid));
    return levels.some(({ own }) => own?.entityName === 'TourData')
      ? this.entityData.getActive({ parentGuid }, 'TourData')
      : this.entityData.getById('TourData', TourNr);
  }

  dispatchTimestampChange(timestamp: Date): void {
    this.store.dispatch(new SetLastStateChangeTimestamp(toIsoString(timestamp)));
  }

  private async getTimeOn(day: Date, tour: TourData | null, isWorkEnd = false): Promise<Date> {
    const now = new Date();
    const lastReport = isWorkEnd ? this.latestBeforeEnd(tour) : this.store.selectSnapshot(selectLastReport);
    this.logFile.writeLogMessage(`getLastChange() returned '${lastReport}'`);
    const question = questionOfTime({ now, day, tour, lastReport, isWorkEnd });
    if (!question) return now;
    const picked = await this.dateTime.pickDateTime(question);
    this.logFile.writeLogMessage(`optionalPickDateTime() picker returned '${picked}'`);
    return picked ?? new Date();
  }

  /** The end of work also ends what runs, which must have begun by then. */
  private latestBeforeEnd(tour: TourData | null): Date | null {
    const { tourBreak, absence } = findRunningPauses(this.store, tour);
    const lastReport = this.store.selectSnapshot(selectLastReport);
    const times = [lastReport, tourBreak?.begin, absence?.begin].filter((time) => time != null);
    return times.length ? max(times) : null;
  }
}
