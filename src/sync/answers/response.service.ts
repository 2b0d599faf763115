import { inject, Injectable, Injector } from '@angular/core';
import { Store } from '@ngxs/store';
import { delay } from '../../core/utility/functions/functions';
import { activeWhile } from '../../core/utility/functions/streams';
import { AlertService } from '../../platform/dialogs/alert.service';
import { selectEntityById } from '../../state/entities/entities.selectors';
import { selectProcessChain } from '../../state/oxel/oxel.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../authentication/login-subject';
import { ReLoginPrompt } from '../authentication/re-login-prompt';
import { DataService } from '../data/data.service';
import { WebServiceResultCode } from '../messages/web-service-result-code';
import { RequestQueue } from '../queue/request-queue';
import type { RequestQueueItem, RequestResponse } from '../queue/request-queue-item';
import { isBeforeLogin, type QVResponse } from '../transport/qv-response';
import { ANSWER_HANDLERS, type AnswerHandler } from './answer-handler';
import { DeviceLock } from './device-lock';
import { describeSubject } from './find-call';
import { givenUpText } from './given-up-text';
import { getLocalChangeNr } from './local-change-numbers';
import { TaskRequestError, TourRequestError } from './request-error.actions';
import { refusedStateTexts } from './refused-state-texts';

const pauseBeforeLoadingAgain = 5000;

/** Draws the consequences of the server's answers while someone is logged in. */
@Injectable({ providedIn: 'root' })
export class ResponseService {
  private readonly requestQueue = inject(RequestQueue);
  private readonly loginSubject = inject(LoginSubject);
  private readonly reLoginPrompt = inject(ReLoginPrompt);
  private readonly deviceLock = inject(DeviceLock);
  private readonly dataService = inject(DataService);
  private readonly injector = inject(Injector);
  private readonly handlerLoaders = inject(ANSWER_HANDLERS);
  private readonly alerts = inject(AlertService);
  private readonly store = inject(Store);
  private readonly logFile = inject(FileLogService);

  private handlers: ReadonlyMap<string, AnswerHandler> = new Map();
  /** By the numbers of calls: the refused request that the screen of the call at hand has told of. */
  private readonly toldRequests = new Map<number, string>();

  /** To be called when the stored records are there: an answer may give one of them its number. */
  async registerResponseHandler(): Promise<void> {
    this.handlers = await this.loadHandlers();
    this.requestQueue.requestResponseStream
      .pipe(activeWhile(this.loginSubject))
      .subscribe((answer) => this.handleRequestResponse(answer));
    this.requestQueue.givenUpRequests
      .pipe(activeWhile(this.loginSubject))
      .subscribe((answer) => void this.giveUp(answer));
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

  /**
   * By the web service that they answer. What the server refuses may be gone, so that he must hear of it, even if the
   * application's files are being replaced by then. One that is cut off on its way is asked for again: without them nothing
   * is sent.
   */
  private async loadHandlers(): Promise<ReadonlyMap<string, AnswerHandler>> {
    try {
      await this.alerts.load();
      const handlers = Object.entries(this.handlerLoaders).map(
        async ([ws, load]) => [ws, this.injector.get(await load())] as const,
      );
      return new Map(await Promise.all(handlers));
    } catch (error) {
      this.logFile.writeLogError(error, 'loading what handles the answers failed');
      await delay(pauseBeforeLoadingAgain);
      return this.loadHandlers();
    }
  }

  private handleRequestResponse(answer: RequestResponse): void {
    const { httpStatus, success } = answer.response;
    const isAuthenticated = this.checkAuthentication(httpStatus);
    if (isBeforeLogin(answer.response)) return;
    this.handlers.get(answer.request.ws)?.handle(answer);
    if (isAuthenticated && !success) this.handleFailure(answer);
  }

  private handleFailure(answer: RequestResponse): void {
    const { request, response } = answer;
    if (request.ws === 'MobileSetCallState') {
      const taskNr = getLocalChangeNr(request.localChanges, 'Task');
      if (taskNr !== null) this.noteTold(taskNr, answer);
      this.dispatchTaskRequestError(taskNr, response.result, request.guid);
    }
    if (request.ws === 'MobileSendTimeStamp') {
      this.store.dispatch(new TourRequestError(request.ws, response.result));
    }
  }

  private dispatchTaskRequestError(taskNr: number | null, errCode: number, requestGuid?: string): void {
    if (taskNr === null) return;
    this.store.dispatch(new TaskRequestError('MobileSetCallState', taskNr, errCode, requestGuid));
  }

  private async giveUp(answer: RequestResponse): Promise<void> {
    this.handlers.get(answer.request.ws)?.giveUp?.(answer);
    if (!isStateTooHigh(answer) || !(await this.isStateSettled(answer))) this.tellGivenUp(answer);
  }

  /**
   * The server calls a state too high also when it has it already, from an earlier try whose answer was lost. And
   * where the next state of the call still waits, the answer to that one counts.
   */
  private async isStateSettled({ request }: RequestResponse): Promise<boolean> {
    const callNr = getLocalChangeNr(request.localChanges, 'Task');
    const isNextWaiting = this.requestQueue
      .toArray()
      .some(({ ws, localChanges }) => ws === request.ws && getLocalChangeNr(localChanges, 'Task') === callNr);
    return isNextWaiting || (await this.isStateAtServer(callNr, request));
  }

  /** The phone holds what it reported itself until the server has sent the call anew. */
  private async isStateAtServer(callNr: number | null, { localChanges }: RequestQueueItem): Promise<boolean> {
    const news = await this.requestQueue.synchronise();
    const call = this.store.selectSnapshot(selectEntityById('Task', callNr));
    return !!news?.success && !!call && call.Status === localChanges['Task']?.[callNr!]?.['Status'];
  }

  /** The call may have been left long ago: its name goes with the message. */
  private tellGivenUp(answer: RequestResponse): void {
    const callNr = getLocalChangeNr(answer.request.localChanges, 'Task');
    if (callNr !== null && answer.request.ws === 'MobileSetCallState' && this.toldRequests.has(callNr))
      return;
    const { message, header } = givenUpText(answer);
    void this.alerts.alert(message, header, describeSubject(this.store, answer.request));
  }

  /**
   * The screen of the call at hand tells of a refusal at once, and leads out of the call: when the server has said no again,
   * and the request is dropped, the technician may have left it.
   */
  private noteTold(callNr: number, { request, response }: RequestResponse): void {
    if (this.toldRequests.get(callNr) === request.guid) return;
    const isAtHand = this.store
      .selectSnapshot(selectProcessChain())
      .some(({ impl, entityId }) => impl === 'call-process' && Number(entityId) === callNr);
    if (isAtHand && response.result in refusedStateTexts) this.toldRequests.set(callNr, request.guid);
    else this.toldRequests.delete(callNr);
  }

  private showConnectionAlert(): void {
    void this.alerts.show('global_text_request_failed', {
      header: { key: 'login_page_server_unreachable', Error: '' },
      buttons: [{ text: 'global_label_button_ok', role: 'ok', cssClass: 'secondary' }],
    });
  }
}

function isStateTooHigh({ request, response }: RequestResponse): boolean {
  return request.ws === 'MobileSetCallState' && response.result === WebServiceResultCode.AuftragStatusZuHoch;
}
