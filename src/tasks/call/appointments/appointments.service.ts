import { inject, Injectable } from '@angular/core';
import { isSetDate } from '../../../core/dates/date-tests';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { OfficeMidnightService } from '../../../sync/data/office-midnight.service';
import {
  CallCondition,
  CallFunctionCode,
  CallRequest,
  type CallResponse,
} from '../../../sync/messages/calls/call';
import { CallConfirmRequest, type CallConfirmResponse } from '../../../sync/messages/calls/call-confirm';
import type { ReceivedRecord } from '../../../sync/messages/message-values';
import { RequestService } from '../../../sync/queue/request.service';

export type Appointment = ReceivedRecord<'Appointment'>;

/** Asks the server for appointments of a call and confirms one. Both need the network: nothing of it can wait. */
@Injectable({ providedIn: 'root' })
export class AppointmentsService {
  private readonly request = inject(RequestService);
  private readonly officeMidnight = inject(OfficeMidnightService);
  private readonly appSettings = inject(AppSettingsService);

  /** Null without an answer. */
  async getAppointments(callNr: number, from: Date, to: Date): Promise<CallResponse | null> {
    const request = new CallRequest({
      QVID: callNr,
      FunctionCode: CallFunctionCode.Terminvorschlaege,
      DateFrom: await this.officeMidnight.of(from),
      DateTo: await this.officeMidnight.of(to),
      TimeFrom: from,
      TimeTo: to,
      Condition: CallCondition.NichtAutomatischPlanbar,
      FixedFieldManagerID: this.appSettings.activeResourceId,
    });
    return (await this.request.executeRequest(request)).response ?? null;
  }

  /** @param exactly for the very time of the proposal: its time window is fixed, or the server makes one */
  async confirmAppointment(
    callNr: number,
    { Time, TimeslotStart, TimeslotEnd }: Appointment,
    exactly: boolean,
  ): Promise<CallConfirmResponse | null> {
    const request = new CallConfirmRequest({
      CallID: callNr,
      Date: Time,
      EngineerTag: this.appSettings.activeResourceId,
      ConfirmTimeWindow: exactly && ![TimeslotStart, TimeslotEnd].some(isSetDate),
      ...(exactly && { TimeslotStart, TimeslotEnd }),
    });
    return (await this.request.executeRequest(request)).response ?? null;
  }
}
