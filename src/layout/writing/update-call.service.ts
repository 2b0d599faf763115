import { inject, Injectable } from '@angular/core';
import type { EntityId } from '../../core/entities/entity-slice';
import { isEmptyObject, omitKeys, pickKeys } from '../../core/utility/records/records';
import { AlertService } from '../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { MobileUpdateCallRequest, type UpdateCallResult } from '../../sync/messages/calls/mobile-update-call';
import { RequestService } from '../../sync/queue/request.service';
import type { QVResponse } from '../../sync/transport/qv-response';
import type { EntityFields } from './entity-values';
import { getServerErrorMessage } from './server-error-message';
import { UpdateCallError } from './update-call-error';

/** The names of a call's fields in the message; the server takes no others. */
const updateCallFieldMap = {
  PlanDuration: 'DurationInMinutes',
  DateFrom: 'AppointmentFromDate',
  DateTo: 'AppointmentToDate',
  TimeFrame1Start: 'TimeFrame1FromDate',
  TimeFrame1End: 'TimeFrame1ToDate',
  Comment: 'Comment',
  Info: 'Info',
  Phone: 'CustomerPhone',
  Mail: 'CustomerMail',
} as const;

const generalError = 'update_call_service_general_error_message';
const unexpectedError = 'update_call_service_unexpected_server_error_message';

/**
 * Changes a call on the server first and on the device only when the server agrees. What the message has no place for goes
 * with the next synchronisation.
 */
@Injectable({ providedIn: 'root' })
export class UpdateCallService {
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly localization = inject(LocalizationService);
  private readonly requests = inject(RequestService);
  private readonly entityData = inject(EntityDataService);
  private readonly logFile = inject(FileLogService);

  /** Tells the technician how it went. Fails with an `UpdateCallError` when the call stays as it was. */
  async updateCall(taskId: EntityId, fields: EntityFields): Promise<void> {
    const carried = pickKeys(fields, Object.keys(updateCallFieldMap));
    const others = omitKeys(fields, Object.keys(updateCallFieldMap));
    if (!isEmptyObject(carried)) {
      const { meta } = await this.requests.executeRequest(getMobileUpdateCallRequest(taskId, carried));
      await this.handleServerResponse(meta);
      this.entityData.updateAndWrite('Task', taskId, carried, { immediateWrite: true, writeCache: false });
    }
    if (!isEmptyObject(others)) this.entityData.updateAndWrite('Task', taskId, others);
  }

  private async handleServerResponse(meta: QVResponse): Promise<void> {
    const { Result, Info, PropertyErrors } = (meta.response ?? {}) as UpdateCallResult;
    if (!meta.httpStatus) return this.fail('global_text_request_failed', 'the server is out of reach');
    if (!meta.response) return this.fail(generalError, `no answer, status ${meta.httpStatus}`);
    if (Result === undefined || Info === undefined)
      return this.fail(unexpectedError, 'could not read server response');
    if (!meta.success || Result !== 0) {
      const message = getServerErrorMessage(Info, PropertyErrors);
      await this.showErrorDialog(message || this.localization.translate(generalError));
      throw new UpdateCallError(Info);
    }
    void this.toasts.showToast('update_call_service_success_message');
  }

  private fail(toldAs: string, reason: string): never {
    this.logFile.writeLogMessage(`MobileUpdateCall: ${reason}`);
    void this.toasts.showToast(toldAs, { color: 'warning' });
    throw new UpdateCallError(reason);
  }

  private showErrorDialog(message: string): Promise<void> {
    return this.alerts.showAlertWithOptions({ message, buttons: this.alerts.getDefaultAlertButton() });
  }
}

function getMobileUpdateCallRequest(taskId: EntityId, fields: EntityFields): MobileUpdateCallRequest {
  const mapped = Object.entries(fields).map(([field, value]) => [
    updateCallFieldMap[field as keyof typeof updateCallFieldMap],
    value,
  ]);
  return new MobileUpdateCallRequest({ ...Object.fromEntries(mapped), Id: Number(taskId) });
}
