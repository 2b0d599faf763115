import type { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { NEVER } from 'rxjs';
import type { EntityId } from '../core/entities/entity-slice';
import { base64EncodeUtf8 } from '../core/utility/files/base64';
import { LocalizationFake } from '../expressions/services/services.fixture';
import { OxelEnvironmentToken } from '../platform/environment/environment.token';
import { LocalizationService } from '../platform/localisation/localization.service';
import { SetActiveResource } from '../state/app/app.actions';
import { AppState } from '../state/app/app.state';
import { SetActive } from '../state/entities/entities.actions';
import { EntitiesState } from '../state/entities/entities.state';
import { selectCurrentActivity } from '../state/oxel/activity.selectors';
import type { RootElements } from '../state/oxel/definitions/workflow-definitions';
import { FinishActivity, StartRootProcess, UpdateDefinitions } from '../state/oxel/oxel-engine.actions';
import type { TaskOutput } from '../state/oxel/task-output';
import { DraftDisk } from '../storage/drafts/draft-disk.fixture';
import { FileLogService } from '../storage/log/file-log.service';
import { LoginSubject } from '../sync/authentication/login-subject';
import { DataService } from '../sync/data/data.service';
import { EnteredWork } from '../sync/data/entered-work';
import { RequestQueue } from '../sync/queue/request-queue';
import { transformWorkflow } from './loader/transform-workflow';
import { OxelEngineState } from './state/oxel-engine.state';
import { withStateStorage } from './state/state-storage';

/** The engine in the store with the services around it; nothing reaches a database or a server. */
export class RunningEngine {
  readonly log: string[] = [];
  readonly store: Store;

  /** Opens the application with what the device has kept. */
  constructor(...providers: (Provider | EnvironmentProviders)[]) {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          [AppState, OxelEngineState, EntitiesState],
          // It would freeze the dates of a turned clock, and the clock with them.
          { developmentMode: false },
          withStateStorage(['oxel', 'app', 'entities.Task.activeId']),
        ),
        { provide: LocalizationService, useClass: LocalizationFake },
        { provide: OxelEnvironmentToken, useValue: {} },
        { provide: DataService, useValue: { registerEntities: vi.fn(), reportAppStart: vi.fn() } },
        { provide: RequestQueue, useValue: { synchronised: NEVER } },
        {
          provide: EnteredWork,
          useValue: {
            existsFor: () => false,
            isToBeSettled: () => false,
            lossesOf: () => [],
            callsToReport: () => [],
          },
        },
        new DraftDisk().provider,
        {
          provide: FileLogService,
          useValue: {
            writeLogMessage: (text: string) => this.log.push(text),
            writeLogError: (error: unknown, context: string) => this.log.push(`${context} | ${error}`),
          },
        },
        ...providers,
      ],
    });
    this.store = TestBed.inject(Store);
    TestBed.inject(LoginSubject).checkLogin();
  }

  /** Logs in with a workflow, as the server sends it, and starts it. */
  run(rootElements: RootElements): this {
    const workflow = transformWorkflow(base64EncodeUtf8(JSON.stringify({ rootElements })))!;
    this.store.dispatch([
      new SetActiveResource('R17'),
      new UpdateDefinitions(workflow, 1, 1),
      new StartRootProcess(),
    ]);
    TestBed.inject(LoginSubject).checkLogin();
    return this;
  }

  /** The element at which the technician stands. */
  get at(): string | undefined {
    return this.store.selectSnapshot(selectCurrentActivity())?.id;
  }

  finish(output?: TaskOutput, activeId?: EntityId | null): void {
    const { guid } = this.store.selectSnapshot(selectCurrentActivity())!;
    this.store.dispatch(new FinishActivity(guid, output, activeId));
  }

  /** Chooses a call in the list. */
  choose(task: EntityId): void {
    this.store.dispatch(new SetActive('Task', task));
    this.finish({ Type: 'CallListOutput', readonly: false }, task);
  }
}
