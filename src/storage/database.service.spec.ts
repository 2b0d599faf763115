/*
 * Drives the database service end to end against a worker that lives on the test's own thread
 * behind a message channel, so calls, answers and reports still pass as messages. A test first
 * gets its service through provideEndpoint or startDatabase, before anything else is injected. It
 * then writes or synchronises and compares what arrives on dataChanges, what select reads back and
 * what was logged. Log lines, ports and the database are shared between tests and are reset around
 * each one.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngxs/store';
import { type Endpoint, expose } from 'comlink';
import { firstValueFrom } from 'rxjs';
import type { EntityChangeSet } from '../core/entities/entity-changes';
import { SyncContext } from '../core/entities/sync-context';
import { delay } from '../core/utility/functions/functions';
import { EntitiesState } from '../state/entities/entities.state';
import { createAtVersion8, deleteDatabase, readRaw } from './database/raw-database.fixture';
import { DatabaseEndpoint } from './database-worker-client';
import { DatabaseService } from './database.service';
import { FileLogService } from './log/file-log.service';
import { createDatabaseWorker } from './worker/database-worker';
import { registration } from './worker/worker.fixture';

let lines: string[];
/**
 * startWorker adds a pair at each start, so a test that calls it twice leaves four ports to close.
 */
let ports: MessagePort[] = [];

beforeEach(() => {
  lines = [];
  const logFile = {
    writeLogMessage: (text: string) => lines.push(text),
    // Context and message are joued into one line, so that a test can compare both at once with an
    // entry such as "delete failed | reason".
    writeLogError: (error: Error, context: string) => lines.push(`${context} | ${error.message}`),
  };
  TestBed.configureTestingModule({
    providers: [provideStore([EntitiesState]), { provide: FileLogService, useValue: logFile }],
  });
});

afterEach(async () => {
  // One test makes the body inert, and a failing call then never settles. Left that way, a later
  // test that expects a rejection would wait in vain.
  document.body.inert = false;
  for (const port of ports) port.close();
  ports = [];
  await deleteDatabase();
});

function provideEndpoint(start: () => Endpoint): DatabaseService {
  // TestBed refuses an override once its injector exists, so this has to come before inject.
  TestBed.overrideProvider(DatabaseEndpoint, { useValue: start });
  return TestBed.inject(DatabaseService);
}

function startDatabase(): DatabaseService {
  return provideEndpoint(startWorker);
}

/** A worker of its own thread but for the thread: everything passes as copies. */
function startWorker(worker: object = createDatabaseWorker()): Endpoint {
  const { port1, port2 } = new MessageChannel();
  ports.push(port1, port2);
  expose(worker, port2);
  return port1;
}

const noQueue = () => [];
/**
 * A row as it is written, with the id beside the record's JSON text: task(12) gives id 12 and data
 * {"Nr":12}.
 */
const task = (id: number) => ({ id, data: JSON.stringify({ Nr: id }) });

it('carries changes from the worker to whoever listens', async () => {
  const database = startDatabase();
  const received: EntityChangeSet[] = [];
  database.dataChanges.subscribe((changes) => received.push(changes));
  await database.addEntitiesToCache(registration);
  const answer = { Entities: { Task: { items: [{ Nr: 1 }], deletedKeys: [7] } } };
  // A function can't be copied into a message. The call succeeds only because the service picks ws
  // and localChanges from each queued entry before it posts them.
  const queued = [
    { ws: 'MobileSetCallState', localChanges: { Task: { 1: { Status: 5 } } }, body: () => 'no copy' },
  ];
  expect(await database.handleSyncResponse(answer, () => queued)).toEqual([
    { name: 'Task', deletedKeys: [7] },
  ]);
  // The answer brought record 1 without a status. The 5 comes from the queued change, which is
  // laid over the record before it is reported.
  expect(received).toEqual([{ Task: { items: [{ Nr: 1, Status: 5 }], deletedKeys: [7] } }]);
  expect(lines).toEqual([
    'localChanges {"1":{"Status":5}} reapplied for outstanding MobileSetCallState in HandleSyncResponse',
    'localChanges  left of deleted Task with id 7',
  ]);
  await database.clearData([]);
  // An empty change set is what subscribers get once the tables have been emptied.
  expect(received.at(-1)).toEqual({});
});

it('lets what is written while an answer is under way win, in the store as in the tables', async () => {
  const database = startDatabase();
  const received: EntityChangeSet[] = [];
  database.dataChanges.subscribe((changes) => received.push(changes));
  await database.addEntitiesToCache(registration);
  const records = (Status: number) => [1, 2, 3].map((Nr) => ({ Nr, Status }));
  const merged = database.handleSyncResponse({ Entities: { Task: { items: records(2) } } }, noQueue);
  // Writes are noted against an answer only while the service holds its IncomingChanges, which it
  // creates when the answer gets its turn. This pause lets that turn begin; a write made before it
  // would not be noted.
  await Promise.resolve();
  const written = { id: 1, data: '{"Nr":1,"Status":5}' };
  void database.upsertMany([{ entityName: 'Task', updated: [written] }], SyncContext.Default);
  void database.removeMany([{ entityName: 'Task', deleted: ['2'] }], SyncContext.Default);
  await merged;
  // The answer gives all three records status 2. Record 1 keeps the 5 written meanwhile, record 2
  // stays deleted, and only record 3 is taken as it came.
  const expected = [
    { Nr: 1, Status: 5 },
    { Nr: 3, Status: 2 },
  ];
  expect(received[0]['Task'].items).toEqual(expected);
  expect(await database.select('Task', SyncContext.Default)).toEqual(expected);
  // What else has changed in the written record is fetched by the next synchronisation.
  const books = await database.getCacheItems(SyncContext.Default);
  // The service asks for the renewal before merged resolves, so the entry is complete here. Record
  // 2 is in neither list, since it was deleted.
  expect(books.find(({ name }) => name === 'Task')).toMatchObject({ local: [1, 3], idsToRenew: [1] });
});

it('hands over many records as one change, converted ahead', async () => {
  const database = startDatabase();
  const received: EntityChangeSet[] = [];
  database.dataChanges.subscribe((changes) => received.push(changes));
  await database.addEntitiesToCache(registration);
  // The status is text here and a number in the expected records, which shows that the conversion
  // took place before the change was emitted.
  const items = Array.from({ length: 1200 }, (_, at) => ({ Nr: at + 1, Status: '2' }));
  await database.handleSyncResponse({ Entities: { Task: { items } } }, noQueue);
  await database.appStart();
  const converted = items.map(({ Nr }) => ({ Nr, Status: 2 }));
  // One entry is from the answer and one from appStart, which reads the same records back. A
  // change for each portion would make the list longer.
  expect(received.map((changes) => changes['Task'].items)).toEqual([converted, converted]);
});

it('is cleared behind an answer that it takes over: nothing of it comes afterwards', async () => {
  const database = startDatabase();
  const received: string[][] = [];
  database.dataChanges.subscribe((changes) => received.push(Object.keys(changes)));
  await database.addEntitiesToCache(registration);
  const items = Array.from({ length: 1200 }, (_, at) => ({ Nr: at + 1 }));
  const merged = database.handleSyncResponse({ Entities: { Task: { items } } }, noQueue);
  // clearData waits in the same line as the answer, so the answer is done by the time this
  // resolves. Clearing at once would let the 1200 records arrive after the empty change.
  await database.clearData([]);
  await merged;
  expect(received).toEqual([['Task'], []]);
  expect(await database.select('Task', SyncContext.Default)).toEqual([]);
});

it('makes room for a new one when it can not be opened any more', async () => {
  await createAtVersion8({ Task: [{ id: 1 }] });
  const broken = () => startWorker({ database: { init: () => Promise.reject(new Error('damaged')) } });
  // Only the first start gets the broken worker. The client keeps its failed start, so calls go on
  // failing until clearData makes it begin anew and start a second one.
  const database = provideEndpoint(vi.fn(startWorker).mockImplementationOnce(broken));
  await expect(database.select('Task', SyncContext.Default)).rejects.toThrow('damaged');
  await database.clearData([]);
  await database.upsert('Task', [task(2)], SyncContext.Default);
  // Row 1 of the old database is gone: it was deleted as a whole, not repaired.
  expect(await readRaw('Task')).toMatchObject([{ id: 2 }]);
});

it('answers nobody whose write fails on a page that has ended: the new one does it anew', async () => {
  const upsert = () => Promise.reject(new Error('closing'));
  // init succeeds, so the failure comes from the write itself and not from the start.
  const database = provideEndpoint(() => startWorker({ database: { init: () => undefined, upsert } }));
  // A promise that never settles can only be seen against a clock, hence the race with 200
  // milliseconds.
  const write = () =>
    Promise.race([database.upsert('Task', [task(1)], SyncContext.Default), delay(200).then(() => 'nothing')]);
  // While the page lives, the failure is logged and the write resolves without a value.
  expect(await write()).toBeUndefined();
  document.body.inert = true;
  expect(await write()).toBe('nothing');
});

it('changes the tables in the order of one go: a number given free may be taken again at once', async () => {
  const database = startDatabase();
  const write = (id: number) =>
    database.upsertMany([{ entityName: 'Task', updated: [task(id)] }], SyncContext.Default);
  await write(-1);
  // This write and the deletion are not awaited, so they are still under way when -1 is written
  // again. If the deletion were carried out after that last write, -1 would be missing below.
  void write(5);
  void database.removeMany([{ entityName: 'Task', deleted: ['-1'] }], SyncContext.Default);
  await write(-1);
  expect(await database.select('Task', SyncContext.Default)).toEqual([{ Nr: -1 }, { Nr: 5 }]);
});

it('logs what is written and deleted, by ids alone', async () => {
  const database = startDatabase();
  await database.upsertMany([{ entityName: 'Task', updated: [task(12)] }], SyncContext.Default);
  await database.removeMany([{ entityName: 'Task', deleted: ['7'] }], SyncContext.Default);
  // Deleting id 7, which was never stored, is no failure: no error line follows.
  expect(lines).toEqual([
    'upsert: {"entityName":"Task","updated":[12]}',
    'delete: {"entityName":"Task","deleted":["7"]}',
  ]);
  expect(await database.select('Task', SyncContext.Default)).toEqual([{ Nr: 12 }]);
});

describe('without a worker', () => {
  // Takes messages and answers none, so the error event alone ends the start. As a plain Event it
  // has no message, which the client treats as a script that did not load.
  const missing = () => {
    const endpoint = new EventTarget() as EventTarget & Endpoint;
    endpoint.postMessage = () => {};
    // The client adds its listener after it has received the endpoint. An event raised right away
    // would reach nobody, and the start would hang.
    setTimeout(() => endpoint.dispatchEvent(new Event('error')));
    return endpoint;
  };
  const unknown = () => {
    throw new Error('no workers here');
  };

  it.each([
    ['a script that does not load', missing, 'the script could not be loaded'],
    ['a web view that has none', unknown, 'no workers here'],
  ])('the start goes on after %s', async (_why, start, reason) => {
    const database = provideEndpoint(start);
    void database.appStart();
    expect(await firstValueFrom(database.appStarted)).toBe(false);
    await database.upsert('Task', [task(1)], SyncContext.Default);
    // The number of earlier lines differs: a missing script is also reported by the client at each
    // of the two attempts, a throwing start is not. The last two lines are the same for both.
    expect(lines.slice(-2)).toEqual([
      `loading the stored records failed | ${reason}`,
      `upsert operation on table Task failed | ${reason}`,
    ]);
    await expect(database.select('Task', SyncContext.Default)).rejects.toThrow(reason);
    // A problem report is sent also without them.
    expect(await database.selectAll()).toEqual({});
  });

  it('the script is asked for again: on a poor line it may come the next time', async () => {
    // The client forgets the failed start after 1000 milliseconds and appStart tries again after
    // 1500, so the second attempt meets a real worker.
    const start = vi.fn(startWorker).mockImplementationOnce(missing);
    const database = provideEndpoint(start);
    void database.appStart();
    expect(await firstValueFrom(database.appStarted)).toBe(true);
    expect(start).toHaveBeenCalledTimes(2);
  });
});
