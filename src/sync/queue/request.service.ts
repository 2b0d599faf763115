import { inject, Injectable } from '@angular/core';
import { filter, skip } from 'rxjs';
import type { ReportedChanges } from '../../core/entities/entity-changes';
import { SyncContext } from '../../core/entities/sync-context';
import { createUuid } from '../../core/utility/values/uuid';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { describeData } from '../../storage/log/describe-data';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../authentication/login-subject';
import type { BaseRequest } from '../messages/message-classes';
import type { ResponseTo } from '../messages/message-catalogue';
import { serializeRequest } from '../messages/request-body';
import { typedAnswer } from '../messages/typed-answer';
import type { QVResponse } from '../transport/qv-response';
import { RequestQueue } from './request-queue';
import type { QueuedFile, QueueEntry, RequestPayload, RequestQueueItem } from './request-queue-item';
import { RequestSender } from './request-sender';

export interface AddRequestData {
  readonly request: BaseRequest;
  /** What the request tells the server; synchronisations before it leave these changes alone. */
  readonly localChanges?: ReportedChanges;
  /** Of reports and signatures: which older ones a new one replaces. */
  readonly payload?: RequestPayload;
  /** What the request takes along; its `Data` is empty. */
  readonly file?: QueuedFile;
}

export interface ImmediateRequestResult<Request extends BaseRequest> {
  readonly meta: QVResponse;
  readonly response?: ResponseTo<Request>;
}

/** The door through which every message goes to the server: behind the others in the queue, or at once. */
@Injectable({ providedIn: 'root' })
export class RequestService {
  private readonly requestQueue = inject(RequestQueue);
  private readonly sender = inject(RequestSender);
  private readonly localization = inject(LocalizationService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly logFile = inject(FileLogService);

  readonly requestResponseStream = this.requestQueue.requestResponseStream;
  readonly waitingRequests = this.requestQueue.waitingRequests;
  /** Done when the requests of the last run of the application are among them. */
  readonly ready = this.requestQueue.ready;

  constructor() {
    this.followLanguage();
  }

  /** Done when the request is stored on the device. */
  async addRequest(
    request: BaseRequest,
    localChanges?: ReportedChanges,
    payload?: RequestPayload,
  ): Promise<void> {
    await this.addRequests([{ request, localChanges, payload }]);
  }

  /** False when the device had no room for them all: what isn't sent before the application ends is lost. */
  addRequests(requests: readonly AddRequestData[]): Promise<boolean> {
    return this.requestQueue.add(requests.map((data) => this.toQueuedItem(data)));
  }

  /** Sends the request beside the queue. The call never fails: `meta` tells how it ended. */
  async executeRequest<Request extends BaseRequest>(
    request: Request,
    baseUrl?: string,
  ): Promise<ImmediateRequestResult<Request>> {
    this.logFile.writeLogMessage(`adding immediate request for ${request.GetName()}`);
    const meta = await this.sender.executeRequest(toItem({ request }), 0, baseUrl);
    return { meta, response: typedAnswer(request, meta.response) };
  }

  forceSync(): Promise<void> {
    return this.requestQueue.forceSync();
  }

  proceedRequestQueue(): void {
    this.logFile.writeLogMessage('proceeding requests');
    this.requestQueue.proceedQueueIfNecessary();
  }

  getRequests(): readonly QueueEntry[] {
    return this.requestQueue.requests;
  }

  private toQueuedItem(data: AddRequestData): RequestQueueItem {
    const item = toItem(data);
    const changes = describeData(data.localChanges);
    this.logFile.writeLogMessage(`Adding request for ${item.ws} ${changes}, request id: ${item.guid}`);
    return item;
  }

  /** The server sends its texts in the language of the latest synchronisation. */
  private followLanguage(): void {
    this.localization.translationChanged
      .pipe(
        skip(1),
        filter(() => this.loginSubject.value),
      )
      .subscribe(() => void this.forceSync());
  }
}

function toItem({ request, localChanges = {}, payload, file }: AddRequestData): RequestQueueItem {
  return {
    guid: createUuid(),
    localChanges,
    ws: request.GetName(),
    body: serializeRequest(request),
    numOfTries: 0,
    syncContextName: SyncContext.Default,
    ...(payload && { payload }),
    ...(file && { file }),
    isJson: !request.isXML,
  };
}
