import { inject, Injectable } from '@angular/core';
import { addMinutes, max, min } from 'date-fns';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { MobileSendTimeStampType } from '../../../sync/messages/working-time/mobile-send-time-stamp';
import { SendTimestampService } from '../../reporting/send-timestamp.service';
import { PauseModalsService } from '../pause-modals.service';
import type { BreakModalInputs, BreakModalResult } from './break-modal.component';
import { breakTimeStamps, getBreakMinutes, type RunningBreak, type TourBreakType } from './running-break';

export interface BreakReport {
  readonly reason?: string;
  /** The active tour without it. */
  readonly tourNr?: number;
  /** When it happened. Without it that is now, or what the technician says for a tour of another day. */
  readonly time?: Date;
}

export interface PastBreak {
  readonly begin: Date;
  /** Minutes. */
  readonly duration: number;
  readonly tourNr?: number;
}

/** Tells the server of breaks. Each report changes the tour on the device, and the next one stands on that. */
@Injectable({ providedIn: 'root' })
export class BreakReportService {
  private readonly timestamps = inject(SendTimestampService);
  private readonly entityData = inject(EntityDataService);
  private readonly modals = inject(PauseModalsService);

  /** Gives the time that was reported. */
  reportBegin(type: TourBreakType, report: BreakReport): Promise<Date> {
    return this.send(breakTimeStamps[type].begin, report);
  }

  async reportEnd(type: TourBreakType, report: BreakReport): Promise<void> {
    await this.send(breakTimeStamps[type].end, report);
  }

  /** A break of another day is reported as a whole, or not at all. */
  async reportPastBreak(type: TourBreakType, { begin, duration, tourNr }: PastBreak): Promise<void> {
    const result = await this.ask({ timeStampDate: begin, breakDuration: duration });
    if (!result) return;
    await this.reportBegin(type, { tourNr, time: result.timestamp });
    await this.reportEnd(type, { tourNr, time: endOf(result.timestamp, result.duration) });
  }

  /**
   * The begin is reported already: however the technician closes the form, the tour must not stay paused. A logout
   * closes it too, and leaves the question for the next login.
   */
  async reportMissingEnd({ type, tourNr, begin }: RunningBreak, isWaitedFor: () => boolean): Promise<void> {
    const tour = this.entityData.getById('TourData', tourNr);
    const breakDuration = tour ? getBreakMinutes(type, tour) : 0;
    const result = await this.ask({ timeStampDate: begin, breakDuration, isBegun: true });
    if (isWaitedFor()) await this.reportEnd(type, { tourNr, time: endOf(begin, result?.duration) });
  }

  private ask(inputs: BreakModalInputs): Promise<BreakModalResult | undefined> {
    return this.modals.ask(async () => (await import('./break-modal.component')).BreakModalComponent, inputs);
  }

  private send(type: MobileSendTimeStampType, { reason, tourNr, time }: BreakReport): Promise<Date> {
    return this.timestamps.sendTimestamp(type, '', reason, tourNr, time);
  }
}

/** No break takes less than a minute, and none ends in the future. */
function endOf(begin: Date, minutes = 1): Date {
  return max([addMinutes(begin, 1), min([addMinutes(begin, minutes), new Date()])]);
}
