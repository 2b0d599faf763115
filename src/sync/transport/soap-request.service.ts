import { HttpClient, HttpErrorResponse, HttpHeaders, HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { filter, firstValueFrom, tap, timeout } from 'rxjs';
import { FileLogService } from '../../storage/log/file-log.service';
import { describeBody } from '../messages/describe-body';
import { mobileData } from '../queue/request-queue-item';
import { failedCall, type QVResponse, readAnswer, unreadAnswer } from './qv-response';
import { SyncNews } from './sync-news';
import { webServiceUrl } from './web-service-url';

/** Where a call goes: to a web service, or to a path of the server. */
export interface SoapTarget {
  readonly baseUrl: string;
  readonly ws: string;
  readonly path?: string;
}

export interface SoapRequestOptions {
  /** The request's index in the queue; none for a request outside of it. */
  readonly requestId?: number;
  readonly isJson?: boolean;
  /** Milliseconds in which nothing may come or go. */
  readonly timeoutInterval?: number;
  /** Called whenever some more of the request or its answer has passed the line. */
  readonly onProgress?: () => void;
  /** Gives a long answer as the text that it is. */
  readonly leavesLongAnswers?: boolean;
}

/** Sends messages to the server. A call never fails: its record tells how it ended. */
@Injectable({ providedIn: 'root' })
export class SoapRequestService {
  private readonly http = inject(HttpClient);
  private readonly logFile = inject(FileLogService);
  private readonly syncNews = new SyncNews();

  readonly defaultTimeoutInterval = 40000;

  post(target: SoapTarget, body: string, options?: SoapRequestOptions): Promise<QVResponse> {
    return this.send('POST', target, body, options);
  }

  put(target: SoapTarget, body: string, options?: SoapRequestOptions): Promise<QVResponse> {
    return this.send('PUT', target, body, options);
  }

  private async send(
    method: 'POST' | 'PUT',
    target: SoapTarget,
    body: string,
    options: SoapRequestOptions = {},
  ): Promise<QVResponse> {
    this.logRequest(target.ws, body);
    try {
      const url = fullUrl(target);
      if (!url) throw new Error('No server address');
      const request = {
        body,
        headers: headersOf(options),
        observe: 'events',
        reportProgress: true,
        responseType: 'text',
      } as const;
      // A poor line takes minutes for a workflow or the records of a day: what still arrives is no silence.
      const answer = await firstValueFrom(
        this.http.request(method, url, request).pipe(
          timeout({ each: options.timeoutInterval ?? this.defaultTimeoutInterval }),
          tap(() => options.onProgress?.()),
          filter((event) => event instanceof HttpResponse),
        ),
      );
      return readText(target.ws, answer, options);
    } catch (failure) {
      return this.reportFailure(failure);
    }
  }

  private logRequest(ws: string, body: string): void {
    const content = this.describe(ws, body);
    const line = `Sending SOAPRequest: webservice: '${ws}'`;
    this.logFile.writeLogMessage(content ? `${line}, body: '${content}'` : line);
  }

  private describe(ws: string, body: string): string {
    if (ws === mobileData) return this.syncNews.in(body);
    return servicesLoggedByName.includes(ws) ? '' : describeBody(body);
  }

  private reportFailure(failure: unknown): QVResponse {
    const { message, status = 0 } = failure as Error & Partial<HttpErrorResponse>;
    this.logFile.writeLogError(`SOAPRequest failed. Message: ${message}`);
    return failedCall(message, status);
  }
}

/** Characters that are read without the screen standing still. */
const readAtOnce = 50_000;

function readText(
  ws: string,
  { status, body }: HttpResponse<string>,
  { leavesLongAnswers }: SoapRequestOptions,
): QVResponse {
  const text = body ?? '';
  if (leavesLongAnswers && status === 200 && text.length > readAtOnce) return unreadAnswer(text);
  return readAnswer(ws, status, text ? parseOrFail(text, status) : null);
}

function parseOrFail(text: string, status: number): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new HttpErrorResponse({ status, statusText: 'no JSON' });
  }
}

/** Their bodies hold passwords or whole files; an upload, which has no name, even holds the log itself. */
const servicesLoggedByName: readonly string[] = ['MobileLogin', 'ChangePassword', 'AddAttachment', ''];

function fullUrl({ baseUrl, ws, path }: SoapTarget): string {
  return path && baseUrl ? baseUrl + path : webServiceUrl(baseUrl, ws);
}

function headersOf({ isJson, requestId }: SoapRequestOptions): HttpHeaders {
  return new HttpHeaders({
    ...(isJson && { 'Content-Type': 'application/json' }),
    ...(requestId && { 'x-request-id': String(requestId) }),
  });
}
