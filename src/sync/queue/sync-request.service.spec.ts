import { TestBed } from '@angular/core/testing';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { DataType } from '../../core/entities/data-type';
import { SyncContext } from '../../core/entities/sync-context';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { type CacheItemSource, createCacheItem } from '../../storage/cache/cache-item';
import { DatabaseService } from '../../storage/database.service';
import { getSyncEntity, SyncRequestService } from './sync-request.service';

const modified = new Date('2026-03-05T13:59:12.345Z');
const Modified = toLocalIsoSeconds(modified);
const never = toLocalIsoSeconds(new Date(0));

const cases: [string, CacheItemSource, object][] = [
  [
    'numbers as ranges, without temporary ones, and what has changed',
    {
      name: 'Task',
      idType: DataType.TInt,
      local: [-2, 5, 6, 7, 9],
      changesToWrite: { 6: { Status: 3 } },
      maxModified: modified,
    },
    { Local: '5-7,9', Modified, Changes: { 6: { Status: 3 } } },
  ],
  ['other ids as they are', { name: 'Customer', local: ['B2', 'A7'] }, { Local: 'B2,A7', Modified: never }],
  [
    'calls to load',
    { name: 'Task', idType: DataType.TInt, idsToLoad: [40, 41] },
    { Local: '', Modified: never, Filter: { TaskIds: '40,41' } },
  ],
  [
    'objects with an empty filter',
    { name: 'Object' },
    { Local: '', Modified: never, Filter: { ObjectNos: '' } },
  ],
  [
    'the wish for the description of a type',
    { name: 'Checklist', customEntity: true, idField: '' },
    { Local: '', Modified: never, types: true },
  ],
];

it.each(cases)('sends %s', (_what, source, request) => {
  expect(getSyncEntity(createCacheItem(source))).toEqual(request);
});

describe('SyncRequestService', () => {
  const settings = { activeResourceId: 'R17', appId: 'app', appVersion: '7.3', pushToken: '' };
  let items = [createCacheItem({ name: 'Task' })];

  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [
        { provide: AppSettingsService, useValue: settings },
        { provide: DatabaseService, useValue: { getCacheItems: async () => items } },
      ],
    }),
  );

  it('names the context in the body and in the item', async () => {
    const item = await TestBed.inject(SyncRequestService).getSyncRequest(SyncContext.CallPool);
    expect(item).toMatchObject({
      ws: 'MobileData',
      syncContextName: 'CallPool',
      localChanges: {},
    });
    const body = JSON.parse(item!.body);
    expect(Object.keys(body)).toEqual([
      'ResourceId',
      'Entities',
      'LocalTime',
      'PushRegId',
      'AppId',
      'AppVersion',
      'SyncContext',
    ]);
    expect(body).toMatchObject({ ResourceId: 'R17', PushRegId: '', SyncContext: 'CallPool' });
  });

  it('builds nothing for a context without types', async () => {
    items = [];
    expect(await TestBed.inject(SyncRequestService).getSyncRequest(SyncContext.Default)).toBeNull();
  });
});
