import { inject, Injectable } from '@angular/core';
import type { TourData } from '../../core/entities/entity-types';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import { selectActiveEntity } from '../../state/entities/entities.selectors';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { OfficeMidnightService } from '../../sync/data/office-midnight.service';
import {
  MobileSendTimeStampRequest,
  MobileSendTimeStampType,
} from '../../sync/messages/working-time/mobile-send-time-stamp';
import { DeviceSenderService } from '../../sync/resource/device-sender.service';
import { ChangeReportService } from './change-report.service';
import { applyTimestampToTour } from './apply-timestamp-to-tour';
import { TimestampService } from './timestamp.service';

interface PreparedTimestamp {
  readonly timestamp: Date;
  /** Done when the request is stored on the device. */
  readonly report: () => Promise<void>;
}

/** Reports an event of the working day: work begins or ends, a break begins or ends. */
@Injectable({ providedIn: 'root' })
export class SendTimestampService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly sender = inject(DeviceSenderService);
  private readonly timestamps = inject(TimestampService);
  private readonly changes = inject(ChangeReportService);
  private readonly officeMidnight = inject(OfficeMidnightService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const type = Number(task.configs?.['Type'] ?? MobileSendTimeStampType.ArbeitsBeginn);
    const { report } = await this.prepare(type, parentGuid);
    await this.reportAndFinish(task, report);
  }

  /**
   * Gives the time that was reported.
   *
   * @param tourNr the active tour without it
   * @param given when it happened; the technician is asked where that can't be now
   */
  async sendTimestamp(
    type: MobileSendTimeStampType,
    processGuid: string,
    reason = '',
    tourNr?: number,
    given?: Date,
  ): Promise<Date> {
    const { timestamp, report } = await this.prepare(type, processGuid, reason, tourNr, given);
    await report();
    return timestamp;
  }

  private async prepare(
    type: MobileSendTimeStampType,
    processGuid: string,
    reason = '',
    tourNr?: number,
    given?: Date,
  ): Promise<PreparedTimestamp> {
    const tour = this.findTour(tourNr);
    const Sender = await this.sender.getDeviceSender(processGuid);
    if (!tour) throw new Error('SendTimestamp: tour not found');
    if (!Sender) throw new Error('SendTimestamp: engineer not found');
    const isWorkEnd = type === MobileSendTimeStampType.ArbeitsEnde;
    const timestamp = await this.timestamps.getTourTimestamp(tour, isWorkEnd, given);
    const request = new MobileSendTimeStampRequest({
      Mandator: 0,
      Sender,
      TimeStamp: timestamp,
      TourDate: tour.Date && (await this.officeMidnight.of(tour.Date)),
      Type: type,
      Shift: tour.DayTrip,
      TourNr: tour.Nr,
      ...(reason && { Reason: reason }),
    });
    const report = () => {
      // While the technician chose the time, the tour may have changed.
      const changes = applyTimestampToTour(this.findTour(tour.Nr) ?? tour, type, timestamp);
      return this.changes.report(request, 'TourData', tour.Nr, changes);
    };
    return { timestamp, report };
  }

  private findTour(nr?: number): TourData | null {
    return nr
      ? this.entityData.getById('TourData', nr)
      : this.store.selectSnapshot(selectActiveEntity('TourData'));
  }
}
