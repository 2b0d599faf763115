import { inject, Injectable } from '@angular/core';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { QVResponse } from '../transport/qv-response';
import { SoapRequestService } from '../transport/soap-request.service';
import { isSynchronisation, type RequestQueueItem } from './request-queue-item';
import { timeOutOf } from './time-out';

/** Posts one item to the server; how it ended stands in the answer, whatever happened. */
@Injectable({ providedIn: 'root' })
export class RequestSender {
  private readonly transport = inject(SoapRequestService);
  private readonly appSettings = inject(AppSettingsService);

  /** Without an index the request stands outside the queue. */
  executeRequest(
    item: RequestQueueItem,
    index = 0,
    baseUrl?: string,
    onProgress?: () => void,
  ): Promise<QVResponse> {
    const target = { baseUrl: baseUrl || this.appSettings.url, ws: item.ws };
    return this.transport.post(target, item.body, {
      requestId: index,
      isJson: item.isJson,
      timeoutInterval: timeOutOf(item.body),
      onProgress,
      leavesLongAnswers: isSynchronisation(item),
    });
  }
}
