import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { BehaviorSubject, firstValueFrom } from 'rxjs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { AppState } from '../../state/app/app.state';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { Drafts } from '../../storage/drafts/drafts';
import { FileLogService } from '../../storage/log/file-log.service';
import { RequestQueue } from '../queue/request-queue';
import { DataService } from './data.service';
import { EntityDataService } from './entity-data.service';
import { GivenNumbers } from './given-numbers';

const dataService = { upsert: vi.fn(async () => {}), deleteData: vi.fn(async () => {}) };
const queue = { renumber: vi.fn(), toArray: () => [{ localChanges: { Interruption: { '-2': {} } } }] };
let resource: BehaviorSubject<string>;
let entityData: EntityDataService;
let store: Store;

beforeEach(() => {
  vi.clearAllMocks();
  resource = new BehaviorSubject('R17');
  TestBed.configureTestingModule({
    providers: [
      provideStore([AppState, EntitiesState]),
      new DraftDisk().provider,
      { provide: DataService, useValue: dataService },
      { provide: RequestQueue, useValue: queue },
      { provide: AppSettingsService, useValue: { selectActiveResourceId: resource } },
      { provide: FileLogService, useValue: { writeLogMessage: vi.fn() } },
    ],
  });
  entityData = TestBed.inject(EntityDataService);
  store = TestBed.inject(Store);
  store.dispatch(
    new CreateOrReplace('Task', [
      { Nr: 17, Status: 2, TourNr: 7 },
      { Nr: 18, TourNr: 7 },
    ]),
  );
  store.dispatch(new CreateOrReplace('TourData', [{ Nr: 7 }]));
});

it('changes the store at once, hands the whole record to the database and gives what has changed', () => {
  expect(entityData.update('Task', 17, { Status: 5 })).toEqual({ Task: { 17: { Status: 5 } } });
  expect(entityData.getById('Task', 17)).toEqual({ Nr: 17, Status: 5, TourNr: 7 });
  expect(dataService.upsert).toHaveBeenLastCalledWith('Task', [{ Nr: 17, Status: 5, TourNr: 7 }]);

  entityData.updateAndWrite('Task', 17, { Comment: 'Key' }, { immediateWrite: true });
  const record = { Nr: 17, Status: 5, TourNr: 7, Comment: 'Key' };
  expect(dataService.upsert).toHaveBeenLastCalledWith('Task', [record], ['Comment'], {
    immediateWrite: true,
  });

  const bookings = [{ NR: -1 }, { NR: -2, ActualAmount: 3 }];
  expect(entityData.upsert('SCService2Call', bookings)).toEqual({
    SCService2Call: { '-1': bookings[0], '-2': bookings[1] },
  });
});

it('writes nothing of a record that is not there', () => {
  expect(entityData.update('Task', 99, { Status: 5 })).toEqual({});
  expect(entityData.updateAndWrite('Task', 99, { Status: 5 })).toEqual({});
  expect(dataService.upsert).not.toHaveBeenCalled();
});

it('hands out no number that a queued request or a draft still means, or by which somebody knows an older record', async () => {
  store.dispatch(new CreateOrReplace('Interruption', [{ NR: -1 }]));
  expect(entityData.nextTemporaryId('Interruption')).toBe(-3);
  expect(entityData.nextTemporaryId('Interruption', [-3])).toBe(-4);
  TestBed.inject(GivenNumbers).note({ entityName: 'Interruption', from: -3, to: 71 });
  expect(entityData.nextTemporaryId('Interruption')).toBe(-4);
  await TestBed.inject(Drafts).keep('typedValues', [
    { name: 'a form', value: 'P-100', about: [['Interruption', -4]] },
  ]);
  expect(entityData.nextTemporaryId('Interruption')).toBe(-5);
});

it('reads the records of a context, now and as they change', async () => {
  const context = { selectedEntityName: 'TourData', selectedEntityId: 7 };
  const seen: number[][] = [];
  entityData
    .selectEntitiesByContext(context, 'Task')
    .subscribe((tasks) => seen.push(tasks.map(({ Nr }) => Nr)));
  store.dispatch(new CreateOrReplace('Task', [{ Nr: 19, TourNr: 7 }]));
  expect(seen).toEqual([
    [17, 18],
    [17, 18, 19],
  ]);
  expect(entityData.getActiveId(context, 'Task')).toBe(17);
  expect(await firstValueFrom(entityData.selectActive(context, 'Task'))).toMatchObject({ Nr: 17 });
});

it('shares what equal contexts read until half a second after the last reader, and ends it at logout', async () => {
  vi.useFakeTimers();
  const read = () => entityData.selectEntityGroupsByContext({ selectedEntityName: 'Task' }, 'Task');
  const first = read();
  first.subscribe().unsubscribe();
  expect(read()).toBe(first);
  first.subscribe().unsubscribe();
  vi.advanceTimersByTime(499);
  expect(read()).toBe(first);
  vi.advanceTimersByTime(1);
  expect(read()).not.toBe(first);

  const ended = vi.fn();
  read().subscribe({ complete: ended });
  resource.next('');
  expect(ended).toHaveBeenCalled();
  vi.useRealTimers();
});
