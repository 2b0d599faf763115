import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { BehaviorSubject, Subject } from 'rxjs';
import { DataType } from '../../core/entities/data-type';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import { SyncContext } from '../../core/entities/sync-context';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectApp } from '../../state/app/app.selectors';
import { AppState } from '../../state/app/app.state';
import { selectEntityIds } from '../../state/entities/entities.selectors';
import { EntitiesState } from '../../state/entities/entities.state';
import { DatabaseService } from '../../storage/database.service';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { FileLogService } from '../../storage/log/file-log.service';
import type { CacheRegistration } from '../../storage/storage-records';
import { AuthService } from '../authentication/auth.service';
import { LoginSubject } from '../authentication/login-subject';
import { RequestQueue } from '../queue/request-queue';
import { SendProblemService } from '../transport/send-problem.service';
import { DataService } from './data.service';
import { EngineStateFake } from './engine-state.fixture';
import { RemovedProcessService } from './removed-process.service';
import { SyncContextService } from './sync-context.service';

const calls: string[] = [];
const noted =
  <T>(name: string, result?: T) =>
  async (...args: unknown[]) => {
    calls.push(args.length ? `${name} ${JSON.stringify(args)}` : name);
    return result as T;
  };

const dataChanges = new Subject<EntityChangeSet>();
const addEntitiesToCache = vi.fn(async (_registration: CacheRegistration) => {});
const upsertMany = vi.fn(async () => true);
const login = new BehaviorSubject(false);
let answer: { success: boolean } | null;

const queue = {
  startSync: noted('startSync'),
  clearQueueMemory: noted('clearQueueMemory'),
  startPeriodicSync: () => calls.push('startPeriodicSync'),
  stopPeriodicSync: () => calls.push('stopPeriodicSync'),
  synchronise: async () => answer,
  synchronised: new Subject<void>(),
};

let data: DataService;
let store: Store;

beforeEach(() => {
  calls.length = 0;
  vi.clearAllMocks();
  login.next(false);
  TestBed.configureTestingModule({
    providers: [
      provideStore([AppState, EntitiesState, EngineStateFake]),
      new DraftDisk().provider,
      {
        provide: DatabaseService,
        useValue: {
          dataChanges,
          upsertMany,
          addEntitiesToCache,
          writeCacheItemIdToLoad: vi.fn(),
          clearData: noted('clearData'),
        },
      },
      { provide: RequestQueue, useValue: queue },
      { provide: SyncContextService, useValue: { getActiveSyncContext: () => SyncContext.CallPool } },
      { provide: RemovedProcessService, useValue: { finishProcessesOf: vi.fn() } },
      { provide: AuthService, useValue: { resetAuthorization: noted('resetAuthorization') } },
      { provide: LoginSubject, useValue: login },
      { provide: SendProblemService, useValue: {} },
      { provide: AppSettingsService, useValue: {} },
      { provide: FileLogService, useValue: { writeLogMessage: vi.fn(), writeLogError: vi.fn() } },
    ],
  });
  data = TestBed.inject(DataService);
  store = TestBed.inject(Store);
});

it('hands reports of the database to the store, and notes the time of synchronisations alone', () => {
  dataChanges.next({ Task: { items: [{ Nr: 17 }] } });
  expect(store.selectSnapshot(selectEntityIds('Task'))).toEqual([17]);
  expect(store.selectSnapshot(selectApp.lastMobileDataSync)).toBeUndefined();
  queue.synchronised.next();
  expect(store.selectSnapshot(selectApp.lastMobileDataSync)).toBeInstanceOf(Date);
});

it('writes records into the active context, and synchronises at once when asked to', async () => {
  await data.upsert('Task', [{ Nr: 17, Status: 5 }, { Status: 6 }], ['Status']);
  const row = { id: 17, data: '{"Nr":17,"Status":5}', propsToWrite: ['Status'] };
  expect(upsertMany).toHaveBeenCalledWith([{ entityName: 'Task', updated: [row] }], SyncContext.CallPool, {});
  expect(calls).toEqual([]);
  await data.upsert('Task', [{ Nr: 17 }], ['Status'], { immediateWrite: true });
  expect(calls).toEqual(['startSync']);
});

it('writes a day as the day that it is here, and nothing for one that nobody has set', async () => {
  await data.upsert('Task', [{ Nr: 17, TourDate: new Date(2024, 4, 2), DateFrom: new Date(0) }]);
  const text = expect.stringMatching(/"TourDate":"2024-05-02T00:00:00[+-]\d\d:\d\d","DateFrom":null/);
  const updated = [expect.objectContaining({ data: text })];
  expect(upsertMany).toHaveBeenCalledWith([{ entityName: 'Task', updated }], SyncContext.CallPool, {});
});

it('clears a device without leaving anything of the queue behind', async () => {
  const rootElements = {
    Day: { id: 'Day', $type: 'bpmn:Process', configs: { entitiesToKeep: [{ entityToKeep: 'Customer' }] } },
  };
  store.reset({ ...store.snapshot(), oxel: { definitions: { rootElements } } });
  await data.deleteAll();
  expect(calls).toEqual([
    'stopPeriodicSync',
    'clearQueueMemory',
    'resetAuthorization',
    'clearData [["Customer"]]',
    'clearQueueMemory',
  ]);
  calls.length = 0;
  dataChanges.next({ Task: { items: [{ Nr: 17 }] } });
  await data.deleteAll(true, true);
  expect(store.selectSnapshot(selectEntityIds('Task'))).toEqual([]);
  expect(calls).toContain('clearData [["settings"]]');
  expect(calls).not.toContain('resetAuthorization');
});

it('stores a customer’s call that it has fetched, for a restart without network', async () => {
  const synchronise = vi.spyOn(queue, 'synchronise').mockImplementation(async () => {
    dataChanges.next({ Task: { items: [{ Nr: 4711 }] } });
    return { success: true };
  });
  await data.loadCallById(4711);
  const updated = [{ id: 4711, data: '{"Nr":4711}' }];
  expect(upsertMany).toHaveBeenCalledWith([{ entityName: 'Task', updated }], SyncContext.CustomerBase);
  synchronise.mockRestore();
});

it('registers the types of each context with their ids', async () => {
  answer = { success: true };
  await data.registerEntities(['Task', 'Checklist']);
  const [{ entitiesPerSyncContext, entityIdFields }] = addEntitiesToCache.mock.lastCall!;
  expect(entitiesPerSyncContext).toMatchObject({
    Default: ['Task', 'Checklist'],
    CallPool: ['Task'],
    CustomerList: ['Customer'],
  });
  expect(entityIdFields['Task']).toEqual({
    idField: 'Nr',
    idType: DataType.TInt,
    modifiedField: 'ChangeDate',
  });
  expect(entityIdFields['Checklist']).toEqual({ idField: '', modifiedField: '' });
});

it.each([
  ['the first records came', false, { success: true }, true],
  ['they did not come at the login', false, { success: false }, false],
  ['they did not come at a start in the cellar', true, { success: false }, true],
])('synchronises from minute to minute or not when %s', async (_when, isLoggedIn, first, isPeriodic) => {
  login.next(isLoggedIn);
  answer = first;
  expect(await data.registerEntities(['Task'])).toBe(first);
  expect(calls.includes('startPeriodicSync')).toBe(isPeriodic);
});
