import { Injector } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { LocalChanges } from '../../../core/entities/entity-changes';
import { SyncContext } from '../../../core/entities/sync-context';
import { createUuid } from '../../../core/utility/values/uuid';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import type { RequestQueueStatus } from '../../../state/app/app-state.model';
import { AuthService } from '../../authentication/auth.service';
import { SyncContextService } from '../../data/sync-context.service';
import {
  type SoapRequestOptions,
  SoapRequestService,
  type SoapTarget,
} from '../../transport/soap-request.service';
import { DatabaseService, FileLogService } from '../ports.tmp';
import { QueueStatusService } from '../queue-status.service';
import { RequestQueue } from '../request-queue';
import type { RequestQueueItem, RequestResponse } from '../request-queue-item';
import { RequestSender } from '../request-sender';
import { RequestTable } from '../request-table';
import { SyncRequestService } from '../sync-request.service';
import { ModelDatabase } from './model-database.fixture';
import type { ModelServer } from './model-server.fixture';

/** A phone whose application can be started again and again. */
export class Phone {
  readonly database = new ModelDatabase();
  readonly context = new BehaviorSubject(SyncContext.Default);
  readonly log: string[] = [];
  readonly answers: RequestResponse[] = [];
  readonly statuses: RequestQueueStatus[] = [];
  isAuthorized = true;
  queue!: RequestQueue;

  constructor(private readonly server: ModelServer) {}

  async start(): Promise<void> {
    this.queue = Injector.create({ providers: this.providers() }).get(RequestQueue);
    this.queue.requestResponseStream.subscribe((answer) => this.answers.push(answer));
    await this.queue.ready;
  }

  /** Changes fields of a call that the next synchronisation carries. */
  change(id: number, fields: Record<string, unknown>, context = this.context.value): void {
    this.database.change(context, id, fields);
  }

  send(ws: string, localChanges: LocalChanges = {}, more: Partial<RequestQueueItem> = {}): Promise<void> {
    return this.queue.add([request(ws, { localChanges, ...more })]);
  }

  private providers() {
    const { context, server, log, statuses } = this;
    return [
      RequestQueue,
      RequestSender,
      RequestTable,
      SyncRequestService,
      { provide: AppSettingsService, useValue: { url: 'https://server', activeResourceId: 'R17' } },
      { provide: AuthService, useValue: { isAuthorized: async () => this.isAuthorized } },
      { provide: DatabaseService, useValue: this.database },
      {
        provide: FileLogService,
        useValue: {
          writeLogMessage: (text: string) => log.push(text),
          writeLogError: (error: unknown) => log.push(String(error)),
        },
      },
      {
        provide: SyncContextService,
        useValue: { activeSyncContext$: context, getActiveSyncContext: () => context.value },
      },
      {
        provide: SoapRequestService,
        useValue: {
          post: ({ ws }: SoapTarget, body: string, { requestId = 0 }: SoapRequestOptions) =>
            server.answer(ws, body, requestId),
        },
      },
      {
        provide: QueueStatusService,
        useValue: {
          set status(status: RequestQueueStatus) {
            statuses.push(status);
          },
        },
      },
    ];
  }
}

export function request(ws: string, more: Partial<RequestQueueItem> = {}): RequestQueueItem {
  return {
    guid: createUuid(),
    ws,
    body: `<${ws}/>`,
    localChanges: {},
    syncContextName: SyncContext.Default,
    numOfTries: 0,
    ...more,
  };
}
