import { inject, Injectable } from '@angular/core';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { failedCall, type QVResponse } from '../transport/qv-response';
import { SoapRequestService } from '../transport/soap-request.service';
import { isSynchronisation, lengthOf, type RequestQueueItem } from './request-queue-item';
import { timeOutOf } from './time-out';

/** The request is at fault, not the line: it counts as if the server had said so. */
const badRequest = 400;

/** Posts one item to the server; how it ended stands in the answer, whatever happened. */
@Injectable({ providedIn: 'root' })
export class RequestSender {
  private readonly transport = inject(SoapRequestService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly files = inject(AttachmentBridge);
  private readonly logFile = inject(FileLogService);

  /** Without an index the request stands outside the queue. */
  async executeRequest(
    item: RequestQueueItem,
    index = 0,
    baseUrl?: string,
    onProgress?: () => void,
  ): Promise<QVResponse> {
    const body = await this.fillIn(item);
    if (body === null) return failedCall('the file could not be read', badRequest);
    const target = { baseUrl: baseUrl || this.appSettings.url, ws: item.ws };
    return this.transport.post(target, body, {
      requestId: index,
      isJson: item.isJson,
      timeoutInterval: timeOutOf(lengthOf(item)),
      onProgress,
      leavesLongAnswers: isSynchronisation(item),
    });
  }

  /** Null without its file. */
  private async fillIn({ body, file }: RequestQueueItem): Promise<string | null> {
    if (!file) return body;
    try {
      const { data } = await this.files.readFile(file.path);
      return body.replace('<Data></Data>', () => `<Data>${data}</Data>`);
    } catch (error) {
      this.logFile.writeLogError(error, 'a file could not be sent');
      return null;
    }
  }
}
