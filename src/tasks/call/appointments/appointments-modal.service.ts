/*
 * Finds the call that the appointments belong to and turns the server's answers about it into
 * alerts. A missing answer is told as a connection error, for the proposals as well as for the
 * confirmation. The methods that show alerts wait for them, so a caller goes on only afterwards.
 */
import { inject, Injectable } from '@angular/core';
import { formatWithLocale } from '../../../core/dates/date-texts';
import type { Task } from '../../../core/entities/entity-types';
import { AlertService } from '../../../platform/dialogs/alert.service';
import type { CallResponse } from '../../../sync/messages/calls/call';
import type { CallConfirmResponse } from '../../../sync/messages/calls/call-confirm';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** Tells the technician what the server has answered. */
@Injectable({ providedIn: 'root' })
export class AppointmentsModalService {
  private readonly alerts = inject(AlertService);
  private readonly entityData = inject(EntityDataService);

  getActiveCall(parentGuid: string): Task | null {
    return this.entityData.getActive({ parentGuid }, 'Task');
  }

  /**
   * Undefined when there is no active call, which callers have to check before they ask the
   * server.
   */
  getActiveCallNr(parentGuid: string): number | undefined {
    return this.getActiveCall(parentGuid)?.Nr;
  }

  async handleGetAppointmentsResponse(response: CallResponse | null): Promise<void> {
    if (!response) return this.alerts.alert('global_connection_error');
    // Result 0 needs no alert. Any other result is shown with the server's own text, or an empty
    // one if it sent none.
    if (response.CallResult === 0) return;
    const InfoText = response.InfoText ?? '';
    await this.alerts.alert({ key: 'call_appointments_no_appointments_info', InfoText });
  }

  /** Whether the appointment is confirmed. */
  async handleCallConfirmResponse(response: CallConfirmResponse | null): Promise<boolean> {
    // The alert is awaited before the result is returned, so that whoever closes a dialog on
    // success does it after the message.
    await this.alerts.alert(confirmationText(response));
    // A missing answer gives undefined here, which is not 0 and so counts as not confirmed.
    return response?.Result === 0;
  }
}

/**
 * Gives either a bare key or a key with the values for its text, and the alert takes both. The
 * checks go from no answer through a refusal to success, so Arrival is looked at only for a
 * confirmed appointment.
 */
function confirmationText(response: CallConfirmResponse | null) {
  if (!response) return 'global_connection_error';
  const { Result, Info, Arrival } = response;
  if (Result !== 0) return { key: 'call_appointments_confirm_failed', InfoText: Info ?? '' };
  // Without an arrival Time stays empty, and the text that has no place for it is chosen.
  const Time = Arrival && formatWithLocale(Arrival, 'PPPP');
  return Time
    ? { key: 'call_appointments_confirmed_successful_with_time', Time }
    : 'call_appointments_confirmed_successful';
}
