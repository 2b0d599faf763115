import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { parseIntOrNull } from '../../core/utility/values/numbers';
import { activeWhile } from '../../core/utility/functions/streams';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService, type TranslatableText } from '../../platform/localisation/localization.service';
import { TaskRequestError, TourRequestError } from '../../state/oxel/request-error.actions';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../authentication/login-subject';
import { ReLoginPrompt } from '../authentication/re-login-prompt';
import { DataService } from '../data/data.service';
import { EntityDataService } from '../data/entity-data.service';
import { RequestQueue } from '../queue/request-queue';
import type { RequestResponse } from '../queue/request-queue-item';
import type { QVResponse } from '../transport/qv-response';
import { AnswerHandlers } from './answer-handler';
import { DeviceLock } from './device-lock';
import { givenUpText } from './given-up-text';
import { getLocalChangeNr, getLocalChangeNrs } from './local-change-numbers';

/** Draws the consequences of the server's answers while someone is logged in. */
@Injectable({ providedIn: 'root' })
export class ResponseService {
  private readonly requestQueue = inject(RequestQueue);
  private readonly loginSubject = inject(LoginSubject);
  private readonly reLoginPrompt = inject(ReLoginPrompt);
  private readonly deviceLock = inject(DeviceLock);
  private readonly dataService = inject(DataService);
  private readonly entityData = inject(EntityDataService);
  private readonly handlers = inject(AnswerHandlers, { optional: true }) ?? [];
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly store = inject(Store);
  private readonly logFile = inject(FileLogService);

  /** To be called when the stored records are there: an answer may give one of them its number. */
  registerResponseHandler(): void {
    this.requestQueue.requestResponseStream
      .pipe(activeWhile(this.loginSubject))
      .subscribe((answer) => this.handleRequestResponse(answer));
    this.requestQueue.givenUpRequests
      .pipe(activeWhile(this.loginSubject))
      .subscribe((answer) => this.tellGivenUp(answer));
    this.requestQueue.blockingRequests
      .pipe(activeWhile(this.loginSubject))
      .subscribe((answer) => this.tellBlocked(answer));
    this.requestQueue.open();
  }

  /** For requests sent beside the queue. True when the answer may be used; otherwise the technician knows why. */
  handleResponseError(response: QVResponse, taskNr: number | null): boolean {
    if (!this.checkConnection(response.httpStatus)) return false;
    if (!this.checkAuthentication(response.httpStatus)) return false;
    if (!response.success) this.dispatchTaskRequestError(taskNr, response.result);
    return response.success;
  }

  checkConnection(httpStatus: number): boolean {
    if (httpStatus === 0) this.showConnectionAlert();
    return httpStatus !== 0;
  }

  checkAuthentication(httpStatus: number): boolean {
    if (httpStatus === 401) void this.reLoginPrompt.open(() => void this.dataService.sync());
    if (httpStatus === 403) this.deviceLock.performDeviceIdLock(false);
    return httpStatus === 200;
  }

  private handleRequestResponse(answer: RequestResponse): void {
    if (!this.checkAuthentication(answer.response.httpStatus)) return;
    if (answer.response.success) this.handleSuccess(answer);
    else this.handleFailure(answer);
  }

  private handleSuccess(answer: RequestResponse): void {
    const { ws, localChanges } = answer.request;
    if (ws === 'MobileRegisterService') this.takeOverBookingNumber(answer);
    if (ws === 'MobileSendReportData') {
      const sent = getLocalChangeNrs(localChanges, 'ReportData');
      if (sent.length) this.entityData.delete('ReportData', sent);
    }
    for (const { entityName, handle } of this.handlers.filter((handler) => handler.ws === ws)) {
      const localNumber = getLocalChangeNr(localChanges, entityName);
      if (localNumber !== null) handle(localNumber, answer);
    }
  }

  private handleFailure({ request, response }: RequestResponse): void {
    if (request.ws === 'MobileSetCallState') {
      this.dispatchTaskRequestError(getLocalChangeNr(request.localChanges, 'Task'), response.result);
    }
    if (request.ws === 'MobileSendTimeStamp') {
      this.store.dispatch(new TourRequestError(request.ws, response.result));
    }
  }

  private takeOverBookingNumber({ request, response }: RequestResponse): void {
    const localNumber = getLocalChangeNr(request.localChanges, 'SCService2Call');
    const bookingNumber = parseIntOrNull(response.response?.['BookingNr']);
    if (localNumber === null || localNumber >= 0 || bookingNumber === null) return;
    const booking = this.entityData.getById('SCService2Call', localNumber);
    if (!booking) {
      return this.logFile.writeLogMessage(`Locale SCService2Call with NR[${localNumber}] not found!`);
    }
    this.entityData.upsert('SCService2Call', [{ ...booking, NR: bookingNumber }]);
    this.entityData.delete('SCService2Call', [localNumber]);
  }

  private dispatchTaskRequestError(taskNr: number | null, errCode: number): void {
    if (taskNr !== null) this.store.dispatch(new TaskRequestError('MobileSetCallState', taskNr, errCode));
  }

  private tellGivenUp(answer: RequestResponse): void {
    const { message, header } = givenUpText(answer);
    void this.alerts.alert(message, header);
  }

  /** Name and code are for whoever can help at the office. */
  private tellBlocked({ request, response }: RequestResponse): void {
    const message = 'update_call_service_unexpected_server_error_message';
    this.showAlert('menu_pending_requests', message, `${request.ws}: ${response.result}`);
  }

  private showConnectionAlert(): void {
    this.showAlert({ key: 'login_page_server_unreachable', Error: '' }, 'global_text_request_failed');
  }

  private showAlert(header: TranslatableText, message: string, subHeader?: string): void {
    const button = { text: 'global_label_button_ok', role: 'ok', cssClass: 'secondary' };
    void this.alerts.showAlertWithOptions({
      header: this.localization.translate(header),
      subHeader,
      message: this.localization.translate(message),
      buttons: this.alerts.translateAlertButtons([button]),
    });
  }
}
