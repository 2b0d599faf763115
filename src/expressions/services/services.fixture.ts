import { type EnvironmentProviders, Injectable, type Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, State, Store } from '@ngxs/store';
import { BehaviorSubject } from 'rxjs';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { LocalizationService, type TranslatableText } from '../../platform/localisation/localization.service';
import { SetActiveResource } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { EntitiesState } from '../../state/entities/entities.state';
import { type ProcessInstance } from '../../state/oxel/instances';
import {
  oxelEngineDefaults,
  type OxelEngineStateModel,
  OxelStateToken,
} from '../../state/oxel/oxel-engine-state';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { FileLogService } from '../../storage/log/file-log.service';
import { DataService } from '../../sync/data/data.service';
import { RequestQueue } from '../../sync/queue/request-queue';

/** Speaks the language it is given, and answers each key by itself. */
export class LocalizationFake {
  /**
   * A BehaviorSubject hands its current language to every new subscriber, so texts that wait for
   * it in combineLatest appear at once. Sending another language through it also changes what
   * `getLanguage` and the formatting locale answer.
   */
  readonly translationChanged = new BehaviorSubject('de');
  readonly translate = (text: TranslatableText) => (typeof text === 'string' ? text : text.key);
  readonly getLanguage = () => this.translationChanged.value;
  readonly getDefaultLanguage = () => 'en';
  readonly getFormattingLocale = () => this.getLanguage();
}

/**
 * Has no actions of its own: it only gives the engine's part of the store its name and its
 * defaults.
 */
@State({ name: OxelStateToken, defaults: oxelEngineDefaults })
@Injectable()
class EngineStateFake {}

/** The stores with the services on them, someone logged in; nothing reaches a database or a server. */
export function setUpRecords(): Store {
  // The empty objects satisfy injection only; calling a method on one of them throws.
  const providers: (Provider | EnvironmentProviders)[] = [
    provideStore([AppState, EntitiesState, EngineStateFake]),
    { provide: LocalizationService, useClass: LocalizationFake },
    { provide: OxelEnvironmentToken, useValue: {} },
    new DraftDisk().provider,
    ...[DataService, RequestQueue, FileLogService].map((unused) => ({ provide: unused, useValue: {} })),
  ];
  // Must come before the first inject, which creates the module and ends its configuration.
  TestBed.configureTestingModule({ providers });
  const store = TestBed.inject(Store);
  store.dispatch(new SetActiveResource('ann'));
  return store;
}

/** Lets one process with the guid "process" run. */
export function runProcess(
  store: Store,
  process: Partial<ProcessInstance>,
  more: Partial<OxelEngineStateModel> = {},
) {
  // What the caller passes wins over these defaults. Months count from 0, so the start lies in
  // May.
  const instance = {
    guid: 'process',
    id: 'Process_Day',
    parentGuid: '',
    state: 1,
    pendingActivityGuids: [],
    startTimestamp: new Date(2024, 4, 1, 8),
    ...process,
  } as unknown as ProcessInstance;
  const oxel = { ...oxelEngineDefaults, currentProcess: 'process', ...more };
  // A reset replaces the whole state, so the other stores' parts are copied in first. The process
  // is added after the caller's instances and filed under "process", where `currentProcess`
  // points, even if its guid was overridden.
  store.reset({
    ...store.snapshot(),
    oxel: { ...oxel, instances: { ...more.instances, process: instance } },
  });
}
