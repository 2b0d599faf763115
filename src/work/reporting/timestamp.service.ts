import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { isFuture, isToday } from 'date-fns';
import { toIsoString } from '../../core/dates/iso-texts';
import { todayAtMidnight } from '../../core/dates/times-of-day';
import type { Task, TourData } from '../../core/entities/entity-types';
import { SyncContext } from '../../core/entities/sync-context';
import { getTaskDate } from '../day/calls-and-tours';
import { isDayAtHand } from '../day/moment-of-tour';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { SetLastStateChangeTimestamp } from '../../state/app/app.actions';
import { selectContextEntityChain } from '../../state/oxel/context-entity-chain';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { SyncContextService } from '../../sync/data/sync-context.service';

/**
 * Tells when something happened that goes to the server: mostly now, but the technician has to say so for another day
 * than today. No report may lie before the one given out last.
 */
@Injectable({ providedIn: 'root' })
export class TimestampService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly syncContext = inject(SyncContextService);
  private readonly dateTime = inject(DateTimePickerService);

  async getCallTimestamp(call: Task, processGuid: string): Promise<Date> {
    const timestamp = await this.getTimestamp(call, processGuid);
    this.dispatchTimestampChange(timestamp);
    return timestamp;
  }

  async getTourTimestamp(tour: TourData, isWorkEnd: boolean, given?: Date): Promise<Date> {
    const day = tour.Date ?? todayAtMidnight();
    const timestamp = given ?? (await this.dateTime.optionalPickDateTime(dayToReport(day, tour), isWorkEnd));
    this.dispatchTimestampChange(timestamp);
    return timestamp;
  }

  /** A call of the pool has no day yet: it is taken over now. */
  async getTimestamp(call: Task, processGuid: string): Promise<Date> {
    if (this.syncContext.getActiveSyncContext() === SyncContext.CallPool) return new Date();
    const tour = this.findTour(call, processGuid);
    return this.dateTime.optionalPickDateTime(dayToReport(getTaskDate(call, tour), tour));
  }

  /** Outside a tour the context knows the technician alone, and his first tour may be that of any day. */
  private findTour({ TourNr }: Task, parentGuid: string): TourData | null {
    const records = this.store.selectSnapshot(selectContextEntityChain(parentGuid));
    return records.some(({ entityName }) => entityName === 'TourData')
      ? this.entityData.getActive({ parentGuid }, 'TourData')
      : this.entityData.getById('TourData', TourNr);
  }

  dispatchTimestampChange(timestamp: Date): void {
    this.store.dispatch(new SetLastStateChangeTimestamp(toIsoString(timestamp)));
  }
}

/**
 * After midnight a night's work is reported as it happens, not for the day on which it began. So is a call of a day to
 * come: the office may put it off while the technician is on his way.
 */
function dayToReport(day: Date, tour: TourData | null): Date {
  if (isToday(day)) return day;
  return isFuture(day) || isDayAtHand(day, tour) ? new Date() : day;
}
