import { inject, Injectable } from '@angular/core';
import { max } from 'date-fns';
import type { TourData } from '../../core/entities/entity-types';
import { noop } from '../../core/utility/functions/functions';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import { selectLastReport } from '../../state/app/app.selectors';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { OfficeMidnightService } from '../../sync/data/office-midnight.service';
import {
  MobileSendTimeStampRequest,
  MobileSendTimeStampType,
} from '../../sync/messages/working-time/mobile-send-time-stamp';
import { DeviceSenderService } from '../../sync/resource/device-sender.service';
import { breakTimeStamps, isBeginOfBreak, isKnownAlready } from '../pauses/breaks/running-break';
import { ShortAbsenceReportService } from '../pauses/interruptions/short-absence-report.service';
import { ShortAbsenceService } from '../pauses/interruptions/short-absence.service';
import { findRunningPauses } from '../pauses/running-pauses';
import { ChangeReportService } from './change-report.service';
import { applyTimestampToTour } from './apply-timestamp-to-tour';
import { TimestampService } from './timestamp.service';

interface PreparedTimestamp {
  readonly timestamp: Date;
  /** Done when the request is stored on the device. Gives nothing when there is nothing to tell. */
  readonly report: () => Promise<unknown> | void;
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
  private readonly absences = inject(ShortAbsenceService);
  private readonly absenceReports = inject(ShortAbsenceReportService);

  /** Asks when a break has ended that can't have gone on until now. Whoever shows what runs knows of it. */
  endForgottenBreak: () => Promise<void> = async () => undefined;

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const type = Number(task.configs?.['Type'] ?? MobileSendTimeStampType.ArbeitsBeginn);
    if (isBeginOfBreak(type)) await this.endForgottenBreak();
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
    if (isKnownAlready(type, tour)) return { timestamp: new Date(), report: noop };
    const isWorkEnd = type === MobileSendTimeStampType.ArbeitsEnde;
    const lastReport = this.store.selectSnapshot(selectLastReport);
    const timestamp = await this.timestamps.getTourTimestamp(tour, isWorkEnd, given);
    const isAbsenceForgotten = isWorkEnd && (await this.absences.askForForgottenEnd(timestamp));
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
    const report = () => {
      const latest = this.entityData.getById('TourData', tour.Nr);
      const running = findRunningPauses(this.store, latest, lastReport);
      // Whoever goes home pauses no longer, and nobody takes two breaks at a time.
      const tourBreak = isWorkEnd || isBeginOfBreak(type) ? running.tourBreak : null;
      const absence = isWorkEnd && !isAbsenceForgotten ? running.absence : null;
      return Promise.all([
        // Nothing ends before it began, whatever the clock says.
        tourBreak && send(breakTimeStamps[tourBreak.type].end, max([tourBreak.begin, timestamp])),
        absence && this.absenceReports.reportEnd(absence, timestamp),
        send(type, timestamp),
      ]);
    };
    return { timestamp, report };
  }

  private findTour(parentGuid: string, nr?: number): TourData | null {
    return nr
      ? this.entityData.getById('TourData', nr)
      : this.entityData.getChosen({ parentGuid }, 'TourData');
  }
}
