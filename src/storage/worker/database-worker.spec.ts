/*
 * Drives a whole database worker through local writes, answers of the server and restarts, then
 * compares the shown records, the raw tables and the cache items, which tell per context what is
 * held and what waits for the server. A fresh worker with the registered types is started before
 * each test, and its database is deleted afterwards. Tests that restart in between prove that
 * something was stored and not merely remembered. Failures are provoked by mocking the encryption
 * or the opening of the database.
 */
import { DataType } from '../../core/entities/data-type';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { LocalDatabase } from '../database/local-database';
import { deleteDatabase, readRaw } from '../database/raw-database.fixture';
import type { WriteRow } from '../storage-records';
import { registration, startWorker, type TestWorker } from './worker.fixture';

const { Default, CallPool, CustomerBase, CustomerList } = SyncContext;

/**
 * Replaced by restart, so tests must go through this variable and not keep a reference to an
 * earlier worker.
 */
let worker: TestWorker;

beforeEach(async () => {
  worker = await startWorker();
  await worker.handlers.addEntitiesToCache(registration);
  // Stored by then.
  await worker.database.getCacheItems(Default);
});

afterEach(async () => {
  vi.restoreAllMocks();
  await deleteDatabase();
});

/** Ends the application and starts it again. */
async function restart(): Promise<void> {
  // Reading the cache items waits for the writes under way, so even a call that a test did not
  // await is stored before the next worker starts.
  await worker.database.getCacheItems(Default);
  worker = await startWorker();
}

function row(record: EntityRecord & { readonly Nr: number }, propsToWrite?: string[]): WriteRow {
  // Without propsToWrite the key is left out altogether, and the write leaves nothing to tell the
  // server.
  return { id: record.Nr, data: JSON.stringify(record), ...(propsToWrite && { propsToWrite }) };
}

/**
 * Looks the item up anew at each call, as an earlier result would not show later changes. A type
 * unknown in the context gives undefined in spite of the assertion.
 */
async function itemOf(name: string, context = Default) {
  return (await worker.database.getCacheItems(context)).find((item) => item.name === name)!;
}

const hasPendingChanges = () => Object.keys(worker.database.getCacheLocalChanges()).length > 0;

describe('a local write', () => {
  it('adds its fields to those that wait for the server', async () => {
    // Only the named field of a record becomes a waiting change. The second write also carries
    // Status 5 but names just Note, so Status keeps waiting with 4.
    const write = (record: { Nr: number }, field: string) =>
      worker.database.upsert('Task', [row(record, [field])], Default);
    await write({ Nr: 17, Status: 4 } as { Nr: number }, 'Status');
    await write({ Nr: 17, Status: 5, Note: 'wet' } as { Nr: number }, 'Note');
    expect(await itemOf('Task')).toMatchObject({
      local: [17],
      changesToWrite: { 17: { Status: 4, Note: 'wet' } },
      maxModified: new Date(0),
    });
  });

  it('counts as pending before it is stored, for the request that follows at once', async () => {
    // Not awaited on purpose: the change has to be noted synchronously, before upsert gives up
    // control for the first time.
    const written = worker.database.upsert('Task', [row({ Nr: 1 }, ['Nr'])], Default);
    expect(hasPendingChanges()).toBe(true);
    await written;
  });

  it('is stored with the others of its call, or none of them is', async () => {
    const write = (entityName: string, id: number) => ({
      writes: [{ entityName, updated: [{ id, data: `{"Nr":${id}}` }] }],
    });
    const both = [
      { ...write('Task', 1), context: CallPool },
      { ...write('requests', 2), context: Default },
    ];
    const encrypt = vi.spyOn(crypto.subtle, 'encrypt');
    // The first encryption succeeds and those after it fail, so the error comes when part of the
    // call is already prepared. The Task table must still be empty then, and the same call must
    // succeed once encryption works again.
    encrypt.mockResolvedValueOnce(new ArrayBuffer(1)).mockRejectedValue(new Error('out of memory'));
    await expect(worker.database.changeMany(both)).rejects.toThrow('out of memory');
    expect(await readRaw('Task')).toEqual([]);
    encrypt.mockRestore();
    await worker.database.changeMany(both);
    expect(await worker.database.select('Task', Default)).toEqual([{ Nr: 1 }]);
    expect(await worker.database.select('requests', Default)).toEqual([{ Nr: 2 }]);
    expect(hasPendingChanges()).toBe(false);
  });

  it('of what the server knows already ends the older changes of the same fields that wait', async () => {
    const changed = (Comment: string) => row({ Nr: 1, Comment, Info: 'Key' }, ['Comment', 'Info']);
    await worker.database.upsert('Task', [changed('wrong')], Default);
    // Sent with writeCache false, the value 'right' is known to the server, so the waiting Comment
    // is dropped although it waits in Default and this write names CustomerBase. Info is not among
    // the written fields and goes on waiting.
    await worker.database.upsert('Task', [row({ Nr: 1, Comment: 'right' }, ['Comment'])], CustomerBase, {
      writeCache: false,
    });
    expect((await itemOf('Task')).changesToWrite).toEqual({ 1: { Info: 'Key' } });
    expect(await itemOf('Task', CustomerBase)).toMatchObject({ local: [], changesToWrite: {} });
  });

  it('that fails is reported, still reaches the server and spares the old row', async () => {
    await worker.database.upsert('Task', [row({ Nr: 1 })], Default);
    // The table keeps its old record without Status, while the change itself still waits in the
    // cache item: a full device must not keep the technician's entry from the server.
    vi.spyOn(crypto.subtle, 'encrypt').mockRejectedValue(new Error('out of memory'));
    const changed = { id: 1, data: '{"Nr":1,"Status":5}', propsToWrite: ['Status'] };
    await expect(worker.database.upsert('Task', [changed], Default)).rejects.toThrow('out of memory');
    vi.restoreAllMocks();
    expect(await worker.database.select('Task', Default)).toEqual([{ Nr: 1 }]);
    expect((await itemOf('Task')).changesToWrite).toEqual({ 1: { Status: 5 } });
  });
});

it('forgets errors by the day in their ids', async () => {
  // The ids are compared as text with the given day. The second one begins with '2024-05-05' and
  // stays, although its instant falls on 4 May in UTC; the first sorts below and goes.
  const ids = ['2024-05-04T23:59:59+02:00', '2024-05-05T00:00:00+02:00'];
  const rows = ids.map((id) => ({ id, data: { [id]: 'failed' } }));
  await worker.database.upsert('messages', rows, Default);
  await worker.database.removeBelow('messages', '2024-05-05');
  expect(await worker.database.select('messages', Default)).toEqual([{ [ids[1]]: 'failed' }]);
});

describe('in the customer base', () => {
  const booking = { id: -1, data: '{"NR":-1,"Start":1}' };

  it('a deleted booking is gone for good, although its id arrives as a text', async () => {
    await worker.database.upsert('SCService2Call', [booking], Default);
    // The row was stored under the number -1 in Default, but is removed by the text '-1' in
    // CustomerBase. The call is not awaited, so the restart also shows that a deletion under way
    // is completed.
    void worker.database.removeItems('SCService2Call', ['-1'], CustomerBase);
    await restart();
    expect(await worker.database.select('SCService2Call', Default)).toEqual([]);
    expect((await itemOf('SCService2Call')).local).toEqual([]);
  });

  it('finds the rows of a type that is registered nowhere', async () => {
    await worker.database.upsert('Purchase', [{ id: 3, data: '{"NR":3}' }], CustomerBase);
    // No registration tells that the ids are numbers, yet the text '3' has to find the row stored
    // under 3.
    await worker.database.removeItems('Purchase', ['3'], CustomerBase);
    expect(await readRaw('Purchase')).toEqual([]);
  });

  it('a type that only the own day knows keeps its row and its change there', async () => {
    const changed = { ...booking, propsToWrite: ['Start'] };
    // The row can be read through CustomerBase, but its change is noted in the item of Default,
    // the context that knows the type.
    await worker.database.upsert('SCService2Call', [changed], CustomerBase);
    expect(await worker.database.select('SCService2Call', CustomerBase)).toHaveLength(1);
    expect((await itemOf('SCService2Call')).changesToWrite).toEqual({ [-1]: { Start: 1 } });
  });

  it('a change outlives a restart until the answer to it, which need not bring the record', async () => {
    await worker.database.upsert(
      'Task',
      [{ id: 9, data: '{"Nr":9,"Status":4}', propsToWrite: ['Status'] }],
      CustomerBase,
    );
    await restart();
    await worker.handlers.addEntitiesToCache(registration);
    expect(worker.database.getCacheLocalChanges()).toMatchObject({
      CustomerBase: [{ name: 'Task', changesToWrite: { 9: { Status: 4 } }, local: [] }],
    });

    // The answer brings no record, so the change ends solely because it is listed as sent. The
    // second restart makes sure that its end was stored as well, or it would be reported again.
    const sent = { Task: { 9: { Status: 4 } } };
    await worker.handleSyncResponse({ Entities: {} }, CustomerBase, sent);
    expect(hasPendingChanges()).toBe(false);
    await restart();
    expect(hasPendingChanges()).toBe(false);
  });
});

it('drops the changes of a temporary record that is gone: nobody could confirm them', async () => {
  await worker.database.upsert('Task', [row({ Nr: -1 }, ['Nr']), row({ Nr: 5 }, ['Nr'])], Default);
  // Both records go, but only the change of -1 goes with its record. The one of 5 stays, as the
  // server knows that record and has yet to hear of the change.
  await worker.database.removeItems('Task', ['-1', '5'], Default);
  expect(await itemOf('Task')).toMatchObject({ local: [], changesToWrite: { 5: { Nr: 5 } } });
});

it('asks for one record until the server tells of it, whatever is written here', async () => {
  const load = (id: EntityId) =>
    worker.database.writeCacheItemIdToLoad({ id, entityName: 'Task', syncContext: CustomerBase });
  // The later request replaces the earlier one, so only 4 is asked for. Writing record 4 locally
  // does not settle it; the answer that brings the record does.
  await load(3);
  await load(4);
  await worker.database.upsert('Task', [row({ Nr: 4 })], CustomerBase);
  expect((await itemOf('Task', CustomerBase)).idsToLoad).toEqual([4]);
  await worker.handleSyncResponse({ Entities: { Task: { items: [{ Nr: 4 }] } } }, CustomerBase);
  expect(await itemOf('Task', CustomerBase)).toMatchObject({ idsToLoad: [], local: [4] });
});

describe('an answer', () => {
  const items = [{ Nr: 12, Modified: '2024-05-17T12:00:00+02:00' }, { Nr: 3 }];

  it('is stored, and survives a restart with the time from which to ask on', async () => {
    // Passed as JSON text here, where other tests pass objects. After the restart the records come
    // in the order of their ids, 3 before 12, and the time to ask from is that of record 12, the
    // only one with a Modified field.
    const answer = JSON.stringify({ Entities: { Task: { items } } });
    expect(await worker.handleSyncResponse(answer)).toEqual({ Task: { items, deletedKeys: [] } });
    await restart();
    const { Task } = await worker.appStart();
    expect(Task).toEqual({ items: [items[1], items[0]], deletedKeys: [] });
    expect(await itemOf('Task')).toMatchObject({
      local: [3, 12],
      maxModified: new Date('2024-05-17T12:00:00+02:00'),
    });
  });

  it('of the call pool is shown but not stored', async () => {
    const { Task } = await worker.handleSyncResponse({ Entities: { Task: { items } } }, CallPool);
    expect(Task.items).toEqual(items);
    // The ids count as held although the table stays empty, so held ids do not prove stored rows
    // in this context.
    expect((await itemOf('Task', CallPool)).local).toEqual([3, 12]);
    expect(await readRaw('Task')).toEqual([]);
  });

  it('that takes a record from the application lets the other contexts ask for it again', async () => {
    const answer = async (Customer: object, context: SyncContext) => {
      await worker.handleSyncResponse({ Entities: { Customer } }, context);
      return (await itemOf('Customer', CustomerList)).local;
    };
    for (const context of [Default, CustomerList, CustomerBase]) {
      await answer({ items: [{ Nr: 3 }, { Nr: 4 }] }, context);
    }
    // The helper returns what CustomerList holds. Deleting 4 in CustomerBase leaves it at 3 and 4,
    // because Default still holds 4 and the application keeps it. Deleting 3 in Default takes it
    // from the application, so CustomerList forgets it too and can receive it again.
    expect(await answer({ deletedKeys: [4] }, CustomerBase)).toEqual([3, 4]);
    expect(await answer({ deletedKeys: [3] }, Default)).toEqual([4]);
    expect((await itemOf('Customer')).local).toEqual([4]);
  });

  it('that cannot be stored is reported and asked for again', async () => {
    vi.spyOn(crypto.subtle, 'encrypt').mockRejectedValue(new Error('out of memory'));
    // The call resolves in spite of the failure, which is only reported. Neither the ids nor the
    // time may advance, or the server would not send these records again.
    await worker.handleSyncResponse({ Entities: { Task: { items } } });
    expect(await itemOf('Task')).toMatchObject({ local: [], maxModified: new Date(0) });
    expect(worker.failures.map(({ context }) => context)).toEqual(['handle sync response failed']);
  });
});

describe('at the start', () => {
  it('brings the types that the server has described, with their own records only', async () => {
    const type = { name: 'Checklist', idProp: 'GUID', idPropType: DataType.TGUID, modifiedProp: '' };
    const answer = { Entities: { Checklist: { items: [{ GUID: 'a' }, { GUID: 'b' }], type } } };
    await worker.handleSyncResponse(answer);
    await restart();
    await worker.handlers.addEntitiesToCache(registration);
    expect((await worker.appStart())['Checklist']).toEqual({
      items: [{ GUID: 'a' }, { GUID: 'b' }],
      deletedKeys: [],
      type,
    });
    expect(await itemOf('Checklist')).toMatchObject({ idField: 'GUID', customEntity: true });
  });

  it('keeps records apart that have the same number in two described types', async () => {
    const type = { idProp: 'Nr', idPropType: DataType.TInt, modifiedProp: '' };
    const described = (Name: string) => ({
      items: [{ Nr: 1, Name }, { Nr: 2 }],
      type: { ...type, name: Name },
    });
    // Neither type has id fields registered, so these come from the descriptions alone. Both hold
    // the ids 1 and 2, and removing 2 from Pump must leave the 2 of Boiler.
    await worker.handlers.addEntitiesToCache({
      entitiesPerSyncContext: { Default: ['Pump', 'Boiler'] },
      entityIdFields: {},
    });
    const Entities = { Pump: described('Pump'), Boiler: described('Boiler') };
    await worker.handleSyncResponse({ Entities });
    await worker.database.removeItems('Pump', ['2'], Default);
    await restart();
    expect(await worker.appStart()).toMatchObject({
      Pump: { items: [{ Nr: 1, Name: 'Pump' }] },
      Boiler: { items: [{ Nr: 1, Name: 'Boiler' }, { Nr: 2 }] },
    });
    expect((await itemOf('Boiler')).local).toEqual([1, 2]);
  });

  it('does not count as held what is deleted while the records are read', async () => {
    await worker.database.upsert('Task', [row({ Nr: 1 }), row({ Nr: 2 })], Default);
    // Taken before the spy is set, or the mock would call itself. It is bound because the native
    // method needs its object.
    const decrypt = crypto.subtle.decrypt.bind(crypto.subtle);
    let deletion: Promise<void> | undefined;
    vi.spyOn(crypto.subtle, 'decrypt').mockImplementation(async (...row) => {
      // The first decryption starts the deletion and the others wait for the same one, so record 2
      // disappears after its row was read but before the held ids are counted.
      await (deletion ??= worker.database.removeItems('Task', ['2'], Default));
      return decrypt(...row);
    });
    await worker.appStart();
    expect((await itemOf('Task')).local).toEqual([1]);
  });

  it('counts what cannot be read as not held, so that the server sends it again', async () => {
    await worker.database.upsert('Task', [row({ Nr: 1 }), { id: 2, data: 'no JSON' }], Default);
    await worker.appStart();
    expect((await itemOf('Task')).local).toEqual([1]);
    expect(worker.messages).toEqual(['1 unreadable rows left out of table Task']);
  });

  it('takes a call fetched for a customer for none of the day while it is open, or until the office plans it', async () => {
    const planned = (Nr: number) => row({ Nr, TourEngineerNr: 12 } as { Nr: number });
    await worker.database.upsert('Task', [row({ Nr: 1 })], Default);
    await worker.database.upsert('Task', [1, 7, 8].map(planned), CustomerBase);
    await worker.database.upsert('Task', [row({ Nr: 9 })], CustomerBase);
    await restart();
    // Tasks 1 and 8 are open for customers, given as text ids. All four tasks are shown, but only
    // two count for the day: 1, which was also written in Default, and 7, which names an engineer
    // and is not open. Task 8 is left out because it is open, 9 because it names no engineer.
    expect((await worker.appStart({ Task: ['1', '8'] }))['Task'].items).toHaveLength(4);
    expect((await itemOf('Task')).local).toEqual([1, 7]);
  });

  it('brings back what was made here in the order in which it was made, also under a number given again', async () => {
    const write = (NR: number, Text: string) =>
      worker.database.upsert('SCService2Call', [{ id: NR, data: { NR, Text } }], Default);
    await write(-1, 'first');
    await write(-2, 'second');
    // Frees -1, which is then given to the third booking. Sorting by id would yield a wrong order
    // either way, so the order of making has to be stored and to outlast the restart. Changing -2
    // afterwards does not move it from its place.
    await worker.database.removeItems('SCService2Call', [-1], Default);
    await restart();
    await worker.appStart();
    await write(-1, 'third');
    await write(-3, 'fourth');
    await write(-2, 'second, changed');
    await restart();
    const { items } = (await worker.appStart())['SCService2Call'];
    expect(items?.map(({ Text }) => Text)).toEqual(['second, changed', 'third', 'fourth']);
  });

  it('opens a database that the web view refuses for a moment', async () => {
    await worker.database.upsert('Task', [row({ Nr: 1 })], Default);
    // Only the next opening fails; later ones reach the real method. The worker must therefore try
    // again by itself, and leave a message about the first attempt.
    vi.spyOn(LocalDatabase, 'open').mockRejectedValueOnce(new Error('locked by another process'));
    await restart();
    expect((await worker.appStart())['Task'].items).toEqual([{ Nr: 1 }]);
    expect(worker.messages).toEqual(['opening the database failed: Error: locked by another process']);
  });

  it('answers with nothing when nothing is stored', async () => {
    await worker.handlers.clearData([]);
    expect(await worker.appStart()).toEqual({});
  });
});

it('clears everything but the key and what is to be kept', async () => {
  await worker.database.upsert('Task', [row({ Nr: 1 }, ['Nr'])], Default);
  await worker.database.upsert('Customer', [row({ Nr: 2 })], Default);
  await worker.database.upsert('settings', [{ id: 'token', data: '{"token":"x"}' }], Default);
  // Customer is not named and loses its records. Task keeps its row but not the waiting change,
  // and its id is marked for renewal, so that the server's state replaces what was changed here.
  await worker.handlers.clearData(['Task', 'settings']);
  await restart();
  const filled = Object.entries(await worker.database.selectAll()).filter(([, records]) => records.length);
  expect(filled.map(([table]) => table).sort()).toEqual(['Task', 'cache', 'settings']);
  // The next technician must not tell the server what the last one has changed.
  expect(await worker.database.getCacheItems(Default)).toMatchObject([
    { name: 'Task', changesToWrite: {}, idsToRenew: [1] },
  ]);
});

it('reads nothing from a table that does not exist, nor the key', async () => {
  expect(await worker.database.select('Nonsense', Default)).toEqual([]);
  expect(await worker.database.select('keys', Default)).toEqual([]);
  // Writing to an unknown table is expected to resolve without an error.
  await worker.database.upsert('Nonsense', [row({ Nr: 1 })], Default);
  expect(Object.keys(await worker.database.selectAll())).not.toContain('keys');
});
