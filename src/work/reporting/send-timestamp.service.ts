import { inject, Injectable } from '@angular/core';
import { max } from 'date-fns';
import type { TourData } from '../../core/entities/entity-types';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { OfficeMidnightService } from '../../sync/data/office-midnight.service';
import {
  MobileSendTimeStampRequest,
  MobileSendTimeStampType,
} from '../../sync/messages/working-time/mobile-send-time-stamp';
import { DeviceSenderService } from '../../sync/resource/device-sender.service';
import { breakTimeStamps } from '../pauses/breaks/running-break';
import { ShortAbsenceReportService } from '../pauses/interruptions/short-absence-report.service';
import { findRunningPauses } from '../pauses/running-pauses';
import { ChangeReportService } from './change-report.service';
import { applyTimestampToTour } from './apply-timestamp-to-tour';
import { TimestampService } from './timestamp.service';

interface PreparedTimestamp {
  readonly timestamp: Date;
  /** Done when the request is stored on the device. */
  readonly report: () => Promise<void>;
}

type SendEvent = (type: MobileSendTimeStampType, time: Date) => Promise<void>;

/** Reports an event of the working day: work begins or ends, a break begins or ends. */
@Injectable({ providedIn: 'root' })
export class SendTimestampService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly sender = inject(DeviceSenderService);
  private readonly timestamps = inject(TimestampService);
  private readonly changes = inject(ChangeReportService);
  private readonly officeMidnight = inject(OfficeMidnightService);
  private readonly absences = inject(ShortAbsenceReportService);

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
    const tour = this.findTour(processGuid, tourNr);
    const Sender = await this.sender.getDeviceSender(processGuid);
    if (!tour) throw new Error('SendTimestamp: tour not found');
    if (!Sender) throw new Error('SendTimestamp: engineer not found');
    const isWorkEnd = type === MobileSendTimeStampType.ArbeitsEnde;
    const timestamp = await this.timestamps.getTourTimestamp(tour, isWorkEnd, given);
    const TourDate = tour.Date && (await this.officeMidnight.of(tour.Date));
    const send: SendEvent = (Type, TimeStamp) => {
      const { Nr: TourNr, DayTrip: Shift } = tour;
      const event = { Type, TimeStamp, Mandator: 0, Sender, TourDate, Shift, TourNr };
      const request = new MobileSendTimeStampRequest({ ...event, ...(reason && { Reason: reason }) });
      // While the technician chose the time, the tour may have changed.
      const latest = this.entityData.getById('TourData', TourNr) ?? tour;
      const changes = applyTimestampToTour(latest, Type, TimeStamp);
      return this.changes.report(request, 'TourData', TourNr, changes);
    };
    const report = async () => {
      const ended = isWorkEnd ? this.endPauses(tour.Nr, timestamp, send) : [];
      await Promise.all([...ended, send(type, timestamp)]);
    };
    return { timestamp, report };
  }

  /** Whoever goes home pauses no longer. Nothing ends before it began, whatever the clock says. */
  private endPauses(tourNr: number, time: Date, send: SendEvent): (Promise<void> | null)[] {
    const { tourBreak, absence } = findRunningPauses(this.store, this.entityData.getById('TourData', tourNr));
    return [
      tourBreak && send(breakTimeStamps[tourBreak.type].end, max([tourBreak.begin, time])),
      absence && this.absences.reportEnd(absence, time),
    ];
  }

  private findTour(parentGuid: string, nr?: number): TourData | null {
    return nr
      ? this.entityData.getById('TourData', nr)
      : this.entityData.getChosen({ parentGuid }, 'TourData');
  }
}
