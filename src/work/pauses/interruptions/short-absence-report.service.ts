/*
 * Carries each step of an interruption, from entry to end, both into the local record and to the
 * server. The public methods write through EntityDataService first, then hand the ReportedChanges
 * they get back to callWSBreak, which queues them together with the BreakRequest. Where the
 * engineer is needed, it is looked up before the write, so a missing one throws while the record
 * is still untouched. The functions at the end translate one form result into the two sets of
 * field names, for the record and for the message.
 */
import { inject, Injectable } from '@angular/core';
import { max, startOfDay } from 'date-fns';
import { minutesBetween } from '../../../core/dates/differences';
import { DefaultInterruption } from '../../../core/entities/default-records';
import type { ReportedChanges } from '../../../core/entities/entity-changes';
import type { Engineer, Interruption } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { createUuid } from '../../../core/utility/values/uuid';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { BreakFunctionCode, BreakRequest } from '../../../sync/messages/working-time/break';
import { RequestService } from '../../../sync/queue/request.service';
import type { RunningAbsence } from '../running-pauses';
import type { ShortAbsenceModalResult } from './short-absence-form';

/**
 * FunctionCode and Nr are left out because callWSBreak sets them itself and spreads these fields
 * after them.
 */
type BreakFields = Omit<ConstructorParameters<typeof BreakRequest>[0], 'FunctionCode' | 'Nr'>;

/** Writes interruptions into the day and tells the server of every step. */
@Injectable({ providedIn: 'root' })
export class ShortAbsenceReportService {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);

  /** The server's answer gives the record its number. */
  async createShortAbsence(entered: ShortAbsenceModalResult): Promise<void> {
    const engineer = this.getEngineer();
    const tour = this.entityData.getChosen({}, 'TourData');
    if (!tour) throw new Error('tour not found');
    // Record and message share this ID. Their numbers differ: the record gets a temporary one such
    // as -1, while the message carries the form's nr, 0 for a new entry.
    const ID = createUuid();
    const changes = this.entityData.upsert('Interruption', [
      {
        ...DefaultInterruption,
        ...recordFields(entered),
        NR: this.entityData.nextTemporaryId('Interruption'),
        EngineerNr: engineer.Nr,
        ID,
        State: EnumTaskStatus.task_status_05_arrival,
        tagestour: tour.DayTrip,
      },
    ]);
    const fields = { ID, Shift: tour.DayTrip, ...senderFields(engineer), ...messageFields(entered) };
    await this.callWSBreak(BreakFunctionCode.Create, entered.nr, fields, changes);
  }

  /** What is planned stays planned: a change says nothing of what runs. */
  async updateShortAbsence(entered: ShortAbsenceModalResult): Promise<void> {
    const engineer = this.getEngineer();
    const changes = this.entityData.update('Interruption', entered.nr, {
      ...recordFields(entered),
      // The list goes by it before the begin.
      Arrival: entered.timeStamp,
    });
    // Unlike on creation, neither ID nor Shift is sent; Nr names the record.
    const fields = { ...senderFields(engineer), ...messageFields(entered) };
    await this.callWSBreak(BreakFunctionCode.Update, entered.nr, fields, changes);
  }

  /**
   * Needs no engineer, so it works without one. The change set holds null under the number, which
   * marks the record as gone.
   */
  async deleteShortAbsence(nr: number): Promise<void> {
    const changes = this.entityData.delete('Interruption', [nr]);
    await this.callWSBreak(BreakFunctionCode.Delete, nr, {}, changes);
  }

  /**
   * Duration is written as passed in, so a planned 45 minutes stands until reportEnd replaces it
   * with the measured time.
   */
  async reportStart({ NR, Duration, tagestour }: Interruption, begin: Date): Promise<void> {
    const changes = this.entityData.update('Interruption', NR, {
      Start: begin,
      Duration,
      tagestour,
      ModifiedAt: begin,
      State: EnumTaskStatus.task_status_05_arrival,
    });
    const fields = { Shift: tagestour, Timestamp: begin, Begin: begin };
    await this.callWSBreak(BreakFunctionCode.ReportStart, NR, fields, changes);
  }

  /** Type and note stay as they are. */
  async reportEnd({ nr, begin }: RunningAbsence, end: Date): Promise<void> {
    // A clock that was set back must not make it negative.
    const Duration = Math.max(0, minutesBetween(begin, end));
    // Begin 12:00 and end 12:25 give 25 minutes. With the clock set back to 11:50, Duration is 0
    // and Timestamp stays at 12:00, so the end never precedes the begin.
    const fields = { FMId: this.getEngineer().Nr, Timestamp: max([begin, end]), Duration };
    const changes = this.end(nr, { Start: begin, Duration });
    await this.callWSBreak(BreakFunctionCode.ReportEnd, nr, fields, changes);
  }

  /** With all that the technician has corrected. */
  async confirmShortAbsence(confirmed: ShortAbsenceModalResult): Promise<void> {
    const { nr, timeStamp, duration, text, interruptionTypeNo } = confirmed;
    // Timestamp is the moment of confirming, not the end of the absence. That end follows from
    // Begin and Duration and may lie on the day before.
    const fields = { FMId: this.getEngineer().Nr, Timestamp: new Date(), ...messageFields(confirmed) };
    const changes = this.end(nr, {
      Start: timeStamp,
      Duration: duration,
      Text: text,
      InterruptionTypeNr: interruptionTypeNo,
    });
    await this.callWSBreak(BreakFunctionCode.ReportEndWithData, nr, fields, changes);
  }

  /**
   * State and ModifiedAt come after the spread, so a caller can't override them. This only changes
   * the record; the caller still has to send the message.
   */
  private end(nr: number, changes: Partial<Interruption>): ReportedChanges {
    const State = EnumTaskStatus.task_status_06_done;
    return this.entityData.update('Interruption', nr, { ...changes, State, ModifiedAt: new Date() });
  }

  private callWSBreak(
    FunctionCode: BreakFunctionCode,
    Nr: number,
    fields: BreakFields,
    localChanges?: ReportedChanges,
  ): Promise<void> {
    return this.request.addRequest(new BreakRequest({ FunctionCode, Nr, ...fields }), localChanges);
  }

  private getEngineer(): Engineer {
    const engineer = this.entityData.getActive({}, 'Engineer');
    if (!engineer) throw new Error('engineer not found');
    return engineer;
  }
}

/**
 * Date is the midnight of the entered begin: 6 March 09:00 gives 6 March 00:00. Moving the begin
 * to another day therefore moves the record there, too.
 */
function recordFields(entered: ShortAbsenceModalResult): Partial<Interruption> {
  const { timeStamp, duration, text, interruptionTypeNo } = entered;
  return {
    Date: startOfDay(timeStamp),
    Start: timeStamp,
    Duration: duration,
    Text: text,
    InterruptionTypeNr: interruptionTypeNo,
    ModifiedAt: new Date(),
  };
}

function messageFields(entered: ShortAbsenceModalResult): BreakFields {
  const { timeStamp, duration, text, interruptionTypeNo } = entered;
  return { Begin: timeStamp, Duration: duration, Text: text, Type: interruptionTypeNo };
}

function senderFields({ Id, Nr }: Engineer): BreakFields {
  return { FMExtId: Id, FMId: Nr };
}
