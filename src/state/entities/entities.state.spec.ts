import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { DataType } from '../../core/entities/data-type';
import type { EntityChange } from '../../core/entities/entity-changes';
import { EntitySchema } from '../../core/entities/entity-schema';
import type { EntityTypeDescription } from '../../core/entities/entity-slice';
import { convertAhead } from './convert-items';
import { EntitiesStateToken } from './entities-state.model';
import { ApplyWorkerChange, CreateOrReplace, Remove, SetActive, Update } from './entities.actions';
import {
  selectActiveEntity,
  selectActiveId,
  selectEntityById,
  selectEntityGroups,
  selectEntityIds,
  selectEntityList,
  selectEntitySlice,
  selectSetting,
  selectTranslatedEntityList,
  selectTranslationMap,
} from './entities.selectors';
import { EntitiesState } from './entities.state';

let store: Store;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideStore([EntitiesState], { developmentMode: true })] });
  store = TestBed.inject(Store);
});

describe('the records of a type', () => {
  const callIds = () => store.selectSnapshot(selectEntityList('Task')).map(({ Nr }) => Nr);

  beforeEach(() => {
    store.dispatch(new CreateOrReplace('Task', [{ Nr: -1 }, { Nr: 10, Name: 'A' }, { Nr: 2 }, { Nr: -2 }]));
    store.dispatch(new SetActive('Task', 10));
  });

  it('list by whole numbers first, then as stored, and go by the text of their id', () => {
    expect(callIds()).toEqual([2, 10, -1, -2]);
    store.dispatch(new Remove('Task', '10'));
    expect(store.selectSnapshot(selectEntityIds('Task'))).toEqual([-1, 2, -2]);
    expect(store.selectSnapshot(selectActiveId('Task'))).toBeNull();
    expect(callIds()).toEqual([2, -1, -2]);
  });

  it('keep the active one when another goes', () => {
    store.dispatch(new Remove('Task', [2, -1]));
    expect(store.selectSnapshot(selectActiveEntity('Task'))).toEqual({ Nr: 10, Name: 'A' });
  });

  it('are replaced whole and in place', () => {
    store.dispatch(new CreateOrReplace('Task', [{ Nr: 10, Title: 'Mr' }]));
    expect(store.selectSnapshot(selectEntityById('Task', 10))).toEqual({ Nr: 10, Title: 'Mr' });
    expect(store.selectSnapshot(selectEntityIds('Task'))).toEqual([-1, 10, 2, -2]);
  });

  it('are updated field by field, where they exist', () => {
    store.dispatch(new Update('Task', [10, 99], { Title: 'Mr' }));
    expect(store.selectSnapshot(selectEntityById('Task', 10))).toEqual({ Nr: 10, Name: 'A', Title: 'Mr' });
    expect(callIds()).toHaveLength(4);
  });

  it('stay out of a type that the store does not know', () => {
    const before = store.snapshot();
    store.dispatch([
      new CreateOrReplace('Pump', [{ GUID: 'a' }]),
      new Update('Pump', 'a', {}),
      new Remove('Pump', 'a'),
      new SetActive('Pump', 'a'),
      new SetActive('constructor', 'a'),
    ]);
    expect(store.snapshot()).toEqual(before);
  });

  it('may have any text as id', () => {
    store.dispatch(
      new CreateOrReplace('ObjectType', [{ GUID: '__proto__', Name: 'Odd' }, { Name: 'No id' }]),
    );
    expect(store.selectSnapshot(selectEntityList('ObjectType'))).toEqual([
      { GUID: '__proto__', Name: 'Odd' },
    ]);
    expect(store.selectSnapshot(selectEntityById('ObjectType', 'toString'))).toBeNull();
    store.dispatch(new Remove('ObjectType', '__proto__'));
    expect(store.selectSnapshot(selectEntityList('ObjectType'))).toEqual([]);
  });
});

describe('a report of the database', () => {
  const apply = (changes: Record<string, EntityChange>) => store.dispatch(new ApplyWorkerChange(changes));

  it('stores the fields that convert and nothing else', () => {
    const call = {
      Nr: 17,
      Status: '3',
      TimeFrame1Start: '1899-12-30T08:15:00+01:00',
      DepotStop: 'Yes',
      PaymentTotalAmount: '12,5',
      GeoX: 'abc',
      Foo: 1,
    };
    apply({ Task: { items: [call] } });
    expect(store.selectSnapshot(selectEntityList('Task'))).toEqual([
      {
        Nr: 17,
        Status: 3,
        TimeFrame1Start: new Date(1970, 0, 1, 8, 15),
        DepotStop: false,
        PaymentTotalAmount: 12.5,
      },
    ]);
  });

  it('removes before it stores', () => {
    apply({ Task: { items: [{ Nr: 1 }, { Nr: 2 }, { Nr: 3 }] } });
    apply({ Task: { deletedKeys: ['1', 2], items: [{ Nr: 1 }] }, Purchase: {} });
    expect(store.selectSnapshot(selectEntityIds('Task'))).toEqual([3, 1]);
  });

  it('brings types that only the server knows, once', () => {
    const type = {
      name: 'Pump',
      idPropType: DataType.TGUID,
      names: ['GUID', 'Power', 'Power'],
      types: [DataType.TGUID, DataType.TString, DataType.TFloat],
      maxLengths: [-1, 30, -1],
      lookupFields: {},
    } as unknown as EntityTypeDescription;
    apply({ Pump: { type, items: [{ GUID: 'a', Power: '1,5', Foo: 1 }] } });
    expect(store.selectSnapshot(selectEntityList('Pump'))).toEqual([{ GUID: 'a', Power: 1.5 }]);

    const slice = store.selectSnapshot(selectEntitySlice('Pump'));
    apply({ Pump: { type: { ...type, idProp: 'Power' } } });
    expect(store.selectSnapshot(selectEntitySlice('Pump'))).toBe(slice);

    apply({ Boiler: { items: [{ GUID: 'b' }] } });
    expect(store.selectSnapshot(selectEntitySlice('Boiler'))).toBeNull();
  });

  it('may be converted ahead, with the screen answering meanwhile', async () => {
    const items = Array.from({ length: 3000 }, (_, Nr) => ({
      Nr: String(Nr),
      ChangeDate: '2024-03-05T14:07:09Z',
    }));
    let ticks = 0;
    let now = 0;
    const ticking = setInterval(() => ticks++);
    const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 0.1));
    const converted = await convertAhead(store.selectSnapshot(EntitiesStateToken), [
      ['Customer', { items: items.slice(1) }],
      ['Customer', { items: items.slice(0, 1) }],
      ['Unknown', { items }],
    ]);
    clearInterval(ticking);
    clock.mockRestore();
    expect(ticks).toBeGreaterThan(3);

    const [[, change], [, { items: [first] = [] }]] = converted;
    expect(first).toEqual({ Nr: 0, ChangeDate: new Date('2024-03-05T14:07:09Z') });
    apply({ Customer: change });
    expect(store.selectSnapshot(selectEntityById('Customer', 1))).toBe(change.items?.[0]);
  });

  it('is seen as one change', () => {
    const seen: number[] = [];
    store
      .select(selectEntityGroups(['TourData', 'Task'], 'Task'))
      .subscribe(({ length }) => seen.push(length));
    apply({ Task: { items: [{ Nr: 1, TourNr: 5 }] }, TourData: { items: [{ Nr: 5 }] } });
    expect(seen).toEqual([0, 1]);
  });
});

it('leaves nothing of a record in the log', () => {
  const record = { Nr: 1, Name: 'Secret' };
  const actions = [
    new ApplyWorkerChange({ Customer: { items: [record] } }),
    new CreateOrReplace('Customer', [record]),
    new Update('Customer', 1, { Name: 'Secret' }),
  ];
  expect(JSON.parse(JSON.stringify(actions))).toEqual([
    { changes: { Customer: { items: 1, deletedKeys: 0 } } },
    { entityName: 'Customer', ids: [1], fields: ['Nr', 'Name'] },
    { entityName: 'Customer', ids: 1, fields: ['Name'] },
  ]);
});

describe('what is observed', () => {
  it('changes with its own types only, and not when another record becomes active', () => {
    store.dispatch(new CreateOrReplace('Task', [{ Nr: 1 }, { Nr: 2 }]));
    const groups: unknown[] = [];
    const list: unknown[] = [];
    store.select(selectEntityGroups(['Task', 'TaskType'], 'Task')).subscribe((rows) => groups.push(rows));
    store.select(selectTranslatedEntityList('Task')).subscribe((records) => list.push(records));

    store.dispatch([new SetActive('Task', 2), new CreateOrReplace('Depot', [{ Nr: 1 }])]);
    expect([groups.length, list.length]).toEqual([1, 1]);
    store.dispatch(new Update('Task', 2, { Name: 'B' }));
    expect([groups.length, list.length]).toEqual([2, 2]);
  });

  it('is computed once for all who ask', () => {
    store.dispatch(new CreateOrReplace('AbsenceType', [{ NR: 1, LocalizationID: 'sick' }]));
    expect(store.selectSnapshot(selectTranslatedEntityList('AbsenceType'))).toBe(
      store.selectSnapshot(selectTranslatedEntityList('AbsenceType')),
    );
  });
});

it('takes the first text of a key and has no entry without one', () => {
  store.dispatch([
    new CreateOrReplace('TranslationKey', [
      { NR: 1, Id: 'sick' },
      { NR: 2, Id: 'leave' },
    ]),
    new CreateOrReplace('Translation', [
      { NR: 8, TextNr: 1, Text: 'Krank' },
      { NR: 9, TextNr: 1, Text: 'Krankheit' },
    ]),
  ]);
  expect([...store.selectSnapshot(selectTranslationMap())]).toEqual([['sick', 'Krank']]);
});

it('reads a setting of the server, if there is any', () => {
  const unit = () => store.selectSnapshot(selectSetting('DistanceUnit', 1));
  expect(unit()).toBeNull();
  store.dispatch(new CreateOrReplace('Settings', [{ NR: 1 }]));
  expect(unit()).toBe(1);
  store.dispatch(new CreateOrReplace('Settings', [{ NR: 1, DistanceUnit: 0 }]));
  expect(unit()).toBe(0);
});

it('starts as the schema says', () => {
  expect(store.snapshot()).toEqual({ entities: EntitySchema });
});
