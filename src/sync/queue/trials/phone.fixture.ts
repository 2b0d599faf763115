import type { EnvironmentProviders, Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { BehaviorSubject, NEVER, Subject, takeWhile } from 'rxjs';
import type { ReportedChanges } from '../../../core/entities/entity-changes';
import type { Task } from '../../../core/entities/entity-types';
import { SyncContext } from '../../../core/entities/sync-context';
import { delay, noop } from '../../../core/utility/functions/functions';
import { createUuid } from '../../../core/utility/values/uuid';
import { AlertService, type DismissDetail } from '../../../platform/dialogs/alert.service';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import type { RequestQueueStatus } from '../../../state/app/app-state.model';
import { selectQueueStatus } from '../../../state/app/app.selectors';
import { SetActiveResource } from '../../../state/app/app.actions';
import { AppState } from '../../../state/app/app.state';
import { EntitiesState } from '../../../state/entities/entities.state';
import { oxelEngineDefaults } from '../../../state/oxel/oxel-engine-state';
import { DatabaseWorkerClient } from '../../../storage/database-worker-client';
import { FileLogService } from '../../../storage/log/file-log.service';
import { createDatabaseWorker, type DatabaseWorker } from '../../../storage/worker/database-worker';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { ANSWER_HANDLERS } from '../../answers/answer-handler';
import { DeviceLock } from '../../answers/device-lock';
import { ResponseService } from '../../answers/response.service';
import { AuthService } from '../../authentication/auth.service';
import { LoginSubject } from '../../authentication/login-subject';
import { DataService } from '../../data/data.service';
import { EnteredWork } from '../../data/entered-work';
import { EngineStateFake } from '../../data/engine-state.fixture';
import { EntityDataService } from '../../data/entity-data.service';
import { SyncContextService } from '../../data/sync-context.service';
import { SendProblemService } from '../../transport/send-problem.service';
import {
  type SoapRequestOptions,
  SoapRequestService,
  type SoapTarget,
} from '../../transport/soap-request.service';
import { RequestQueue } from '../request-queue';
import { mobileData, type RequestQueueItem, type RequestResponse } from '../request-queue-item';
import { MemoryDisk } from './memory-disk.fixture';
import type { ModelServer } from './model-server.fixture';
import { pass, seconds } from './virtual-time.fixture';

/** A phone with the application's own store, database worker, cache, merge and queue. */
export class Phone {
  readonly disk = new MemoryDisk();
  readonly context = new BehaviorSubject(SyncContext.Default);
  readonly log: string[] = [];
  readonly alerts: { message?: unknown; subject?: string; dismissed?: (detail: DismissDetail) => void }[] =
    [];
  /** What folders further down provide. */
  readonly providers: (Provider | EnvironmentProviders)[] = [];
  /** The engine, for trials in which it goes on where it was. */
  engine: Type<unknown> | null = null;
  readonly answers: RequestResponse[] = [];
  readonly givenUp: RequestResponse[] = [];
  /** The bodies of synchronisations whose answer has come in time. */
  readonly answeredSyncs: string[] = [];
  /** Milliseconds until an answer of the database worker is here. */
  answerTimeOfWorker = () => 0;
  isAuthorized = true;
  technician = 'R17';
  isRunning = false;
  diedAt = 0;
  /** What a killed application had under way never ends. */
  private run = 0;
  private stepsToLive = Infinity;

  constructor(private readonly server: ModelServer) {}

  get queue(): RequestQueue {
    return TestBed.inject(RequestQueue);
  }

  get data(): EntityDataService {
    return TestBed.inject(EntityDataService);
  }

  /** What the screens show of the queue. */
  get status(): RequestQueueStatus {
    return TestBed.inject(Store).selectSnapshot(selectQueueStatus);
  }

  /** Whatever ran before is killed; done when the application is up. */
  async startAnew(): Promise<void> {
    this.kill();
    void this.start();
    await pass(seconds(3));
  }

  async start(): Promise<void> {
    const run = ++this.run;
    this.isRunning = true;
    const access = async <T>(act: () => T | Promise<T>): Promise<T> => {
      await this.stepOf(run);
      const result = await act();
      await this.stepOf(run);
      return result;
    };
    this.disk.open(access);
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideStore([AppState, EntitiesState, this.engine ?? EngineStateFake]),
        ...this.surroundings(run, access),
        ...this.providers,
      ],
    });
    this.logIn();
    this.queue.requestResponseStream.subscribe((answer) => this.answers.push(answer));
    this.queue.givenUpRequests.subscribe((answer) => this.givenUp.push(answer));
    const data = TestBed.inject(DataService);
    void data.registerEntities(['Task', 'SCService2Call']);
    // A day's records take their time, while the queue is already at work.
    await delay(1000);
    await data.reportAppStart();
    TestBed.inject(ResponseService).registerResponseHandler();
  }

  /** As the login leaves the stores. */
  private logIn(): void {
    const store = TestBed.inject(Store);
    const oxel = { ...oxelEngineDefaults, workflow: { No: 1, Version: 1 } };
    if (!this.engine) store.reset({ ...store.snapshot(), oxel });
    store.dispatch(new SetActiveResource(this.technician));
  }

  kill(): void {
    if (!this.isRunning) return;
    this.isRunning = false;
    this.diedAt = Date.now();
    this.run++;
    this.stepsToLive = Infinity;
    this.queue.stopPeriodicSync();
  }

  /** Ends the application before or after the disk or the network has done something for it. */
  killAfterSteps(count: number): void {
    this.stepsToLive = count;
  }

  /** A call as the screen shows it. */
  call(id: number): Task | null {
    return this.data.getById('Task', id);
  }

  send(
    ws: string,
    localChanges: ReportedChanges = {},
    more: Partial<RequestQueueItem> = {},
  ): Promise<boolean> {
    return this.queue.add([{ ...newItem(ws), localChanges, ...more }]);
  }

  private stepOf(run: number): Promise<void> {
    if (run === this.run && --this.stepsToLive <= 0) this.kill();
    return run === this.run ? Promise.resolve() : new Promise(noop);
  }

  private surroundings(run: number, access: Access) {
    const { alerts, context, server, log } = this;
    const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
    return [
      provide(AppSettingsService, {
        url: 'https://server',
        activeResourceId: 'R17',
        selectActiveResourceId: NEVER,
      }),
      provide(AuthService, {
        isAuthorized: async () => this.isAuthorized,
        resetAuthorization: async () => {},
        getUseSessions: async () => false,
        login: async () => ({ success: (this.isAuthorized = true) }),
      }),
      provide(LoginSubject, new BehaviorSubject(true)),
      provide(AlertService, {
        load: noop,
        show: async (message: unknown) => alerts.push({ message }),
        alert: async (message: unknown, _header?: unknown, subject?: string) =>
          alerts.push({ message, ...(subject && { subject }) }),
        showAlertWithOptions: async (options: object, dismissed?: () => void) =>
          alerts.push({ ...options, dismissed }),
        translateAlertButtons: (buttons: unknown) => buttons,
      }),
      provide(LocalizationService, { translate: (key: string) => key, translationChanged: NEVER }),
      provide(ANSWER_HANDLERS, {}),
      provide(DeviceLock, { performDeviceIdLock: noop }),
      provide(SendProblemService, {}),
      provide(EnteredWork, { lossesOf: () => [] }),
      provide(
        DatabaseWorkerClient,
        databaseWorker(() => this.answerTimeOfWorker()),
      ),
      provide(FileLogService, {
        writeLogMessage: (text: string) => log.push(text),
        writeLogError: (error: unknown, where: string) => log.push(`${where} | ${error}`),
      }),
      provide(SyncContextService, {
        activeSyncContext$: context.pipe(takeWhile(() => run === this.run)),
        getActiveSyncContext: () => context.value,
        getRecordsOfCustomers: () => ({}),
      }),
      provide(SoapRequestService, {
        post: async ({ ws }: SoapTarget, body: string, { requestId = 0, onProgress }: SoapRequestOptions) => {
          const start = Date.now();
          const answer = await access(() => server.answer(ws, body, requestId, onProgress));
          const isInTime = Date.now() - start < seconds(45);
          if (isInTime && answer.success && ws === mobileData) this.answeredSyncs.push(body);
          return answer;
        },
      }),
    ];
  }
}

type Access = <T>(act: () => T | Promise<T>) => Promise<T>;

/** The worker on the thread of the test. */
function databaseWorker(answerTime: () => number) {
  const worker = createDatabaseWorker();
  const failures = new Subject();
  const messages = new Subject();
  const opened = worker.database.init({
    reportFailure: (error, context) => failures.next({ error, context }),
    writeLogMessage: (text) => messages.next(text),
  });
  let lastAnswer: Promise<unknown> = Promise.resolve();
  const call = async <T>(operation: (worker: DatabaseWorker) => T) => {
    await opened;
    const result = await operation(worker);
    const time = answerTime();
    // They come in their order.
    if (time) await (lastAnswer = Promise.all([lastAnswer, delay(time)]));
    return result;
  };
  return { failures, messages, call };
}

function newItem(ws: string): RequestQueueItem {
  return {
    guid: createUuid(),
    ws,
    body: `<${ws}/>`,
    localChanges: {},
    syncContextName: SyncContext.Default,
    numOfTries: 0,
  };
}
