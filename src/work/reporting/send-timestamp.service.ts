import { inject, Injectable } from '@angular/core';
import type { TourData } from '../../core/entities/entity-types';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import { selectActiveEntity } from '../../state/entities/entities.selectors';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import {
  MobileSendTimeStampRequest,
  MobileSendTimeStampType,
} from '../../sync/messages/working-time/mobile-send-time-stamp';
import { DeviceSenderService } from '../../sync/resource/device-sender.service';
import { ChangeReportService } from './change-report.service';
import { applyTimestampToTour } from './apply-timestamp-to-tour';
import { TimestampService } from './timestamp.service';

/** Reports an event of the working day: work begins or ends, a break begins or ends. */
@Injectable({ providedIn: 'root' })
export class SendTimestampService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly sender = inject(DeviceSenderService);
  private readonly timestamps = inject(TimestampService);
  private readonly changes = inject(ChangeReportService);

  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    await this.sendTimestamp(Number(configs?.['Type'] ?? MobileSendTimeStampType.ArbeitsBeginn), parentGuid);
    this.finishTask(guid);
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
      TourDate: tour.Date,
      Type: type,
      Shift: tour.DayTrip,
      TourNr: tour.Nr,
      ...(reason && { Reason: reason }),
    });
    // While the technician chose the time, the tour may have changed.
    const changes = applyTimestampToTour(this.findTour(tour.Nr) ?? tour, type, timestamp);
    await this.changes.report(request, 'TourData', tour.Nr, changes);
    return timestamp;
  }

  private findTour(nr?: number): TourData | null {
    return nr
      ? this.entityData.getById('TourData', nr)
      : this.store.selectSnapshot(selectActiveEntity('TourData'));
  }
}
