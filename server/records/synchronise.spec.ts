import type { EntityRecord } from '../../src/core/entities/entity-slice';
import { demoRecords, demoTypes } from '../demo/demo-records';
import type { SyncContext, SyncEntityRequest } from '../messages/sync-request';
import { RecordStore } from './record-store';
import { synchronise } from './synchronise';

const never = '1970-01-01T01:00:00+01:00';
const german = 0;
const english = 10;

describe('synchronise', () => {
  let records: RecordStore;

  beforeEach(() => {
    records = new RecordStore(demoRecords(new Date()), demoTypes);
  });

  function ask(
    entity: string,
    request: Partial<SyncEntityRequest> = {},
    { context = 'Default' as SyncContext, language = english } = {},
  ) {
    const answer = synchronise(
      {
        ResourceId: 'R17',
        SyncContext: context,
        Entities: { [entity]: { Local: '', Modified: never, ...request } },
      },
      { engineerNr: 5, language, context },
      records,
    );
    return answer.Entities[entity];
  }

  const numbers = (items: readonly EntityRecord[]) => items.map((item) => item['Nr'] ?? item['NR']);
  const newest = (items: readonly EntityRecord[], field: string) =>
    items.map((item) => item[field] as string).reduce((a, b) => (Date.parse(a) > Date.parse(b) ? a : b));

  it('gives an engineer the calls of the own tours and takes back those of others', () => {
    const { items, deletedKeys } = ask('Task', { Local: '18-20,400' });
    expect(numbers(items)).toEqual([20, 17, 18, 21, 23, 24, 31, 32, 33, 34, 35]);
    expect(deletedKeys).toEqual([19, 400]);
  });

  it('sends nothing twice, and every later change however soon it comes', () => {
    const first = ask('Task');
    const known = { Local: '17-18,20-21,23-24,31-35', Modified: newest(first.items, 'ChangeDate') };
    expect(ask('Task', known)).toEqual({ items: [], deletedKeys: [] });

    records.change('Task', 18, { Comment: 'Gate 2' });
    expect(ask('Task', known).items).toMatchObject([{ Nr: 18, Comment: 'Gate 2' }]);
  });

  it('gives new data to a device that was up to date with the old', () => {
    const { items } = ask('Task');
    const known = { Local: '17-18,20-21,23-24,31-35', Modified: newest(items, 'ChangeDate') };
    records = new RecordStore(demoRecords(new Date()), demoTypes, records.newestSent);
    expect(ask('Task', known).items).toHaveLength(items.length);
  });

  it('returns changes with the very values that came, and newer than before', () => {
    const { items } = ask('Task');
    const Modified = newest(items, 'ChangeDate');
    const fields = { PaymentAmountPaid: '12,50', DateFrom: '2024-03-05T14:07:09+01:00', Comment: null };
    const echo = ask('Task', { Local: '17', Modified, Changes: { 17: fields } }).items;

    const changed = echo.find((item) => item['Nr'] === 17);
    expect(changed).toMatchObject(fields);
    expect(Date.parse(changed?.['ChangeDate'] as string)).toBeGreaterThan(Date.parse(Modified));
  });

  it('tells a device that changed a deleted record, and leaves alone what only the device has', () => {
    records.remove('Task', 17);
    const Changes = { 17: { Comment: 'late' }, '-1': { Comment: 'new here' } };
    expect(ask('Task', { Changes }).deletedKeys).toEqual([17]);
  });

  it('sends types without a modification time only to devices that lack them', () => {
    expect(numbers(ask('Module', { Local: '1' }).items)).toEqual([2]);
  });

  it('changes the texts with the language', () => {
    const before = ask('Translation', {}, { language: english }).items;
    const Local = numbers(before).join(',');
    const Modified = newest(before, 'Modified');
    const after = ask('Translation', { Local, Modified }, { language: german });

    expect(after.deletedKeys).toEqual(numbers(before));
    expect(after.items.map((item) => item['TextNr'])).toEqual(before.map((item) => item['TextNr']));
    expect(after.items[0]).toMatchObject({ Text: expect.stringMatching(/^Wartung/) });
  });

  it('describes a type of its own when asked', () => {
    expect(ask('Checklist', { types: true })).toMatchObject({
      type: { idProp: 'GUID', names: expect.arrayContaining(['ObjectGUID']) },
      items: [{ Name: 'Yearly check' }],
    });
    expect(ask('Checklist')).not.toHaveProperty('type');
  });

  it.each<[SyncContext, string, Partial<SyncEntityRequest>, number[]]>([
    ['CallPool', 'Task', {}, [27, 28, 29]],
    ['CustomerList', 'Customer', { Local: '1-7' }, [8]],
    ['CustomerBase', 'Task', {}, []],
    ['CustomerBase', 'Task', { Filter: { TaskIds: '19' } }, [19]],
  ])('shows in the context %s, asked for %s with %j, the records %j', (context, entity, request, shown) => {
    const { items, deletedKeys } = ask(entity, { Modified: '2099-01-01T00:00:00Z', ...request }, { context });
    expect(numbers(items)).toEqual(shown);
    expect(deletedKeys).toEqual([]);
  });

  it('lets a device keep the call that it has loaded by number', () => {
    const held = ask('Task', { Local: '19' }, { context: 'CustomerBase' });
    expect(held.deletedKeys).toEqual([]);
  });
});
