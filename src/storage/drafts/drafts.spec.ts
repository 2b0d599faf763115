import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { SyncContext } from '../../core/entities/sync-context';
import { SetActiveResource, SetServerUrl } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { DatabaseWorkerClient } from '../database-worker-client';
import { deleteDatabase, readRaw } from '../database/raw-database.fixture';
import { FileLogService } from '../log/file-log.service';
import { startWorker, type TestWorker } from '../worker/worker.fixture';
import { Drafts } from './drafts';

const kind = 'reports';
let worker: TestWorker;

/** Starts the application for a technician at a server. */
async function start(technician?: string, server?: string): Promise<Drafts> {
  const drafts = await startReading(technician, server);
  await drafts.ready;
  return drafts;
}

async function startReading(technician = 'R17', server = 'https://server'): Promise<Drafts> {
  worker = await startWorker();
  const call = async <T>(operation: (worker: TestWorker) => T) => {
    await null;
    return operation(worker);
  };
  const logFile = { writeLogError: (error: unknown) => expect.fail(String(error)) };
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideStore([AppState]),
      { provide: DatabaseWorkerClient, useValue: { call } },
      { provide: FileLogService, useValue: logFile },
    ],
  });
  logIn(technician, server);
  return TestBed.inject(Drafts);
}

function logIn(technician: string, server: string): void {
  TestBed.inject(Store).dispatch([new SetActiveResource(technician), new SetServerUrl(server)]);
}

describe('what is half done', () => {
  const found = (drafts: Drafts) => drafts.all(kind).map(({ name, value }) => [name, value]);

  afterEach(async () => {
    vi.restoreAllMocks();
    await deleteDatabase();
  });

  it('outlasts each restart and logout, in its order, for nobody but its owner', async () => {
    const drafts = await start();
    await drafts.keep(kind, [{ name: 'call 18', value: { Comment: 'Seal' } }]);
    await drafts.keep(kind, [{ name: 'call 17', value: { Begin: new Date(0) } }]);
    await drafts.keep(kind, [{ name: 'call 18', value: { Comment: 'Seal replaced' } }]);
    await worker.handlers.clearData([]);
    const expected = [
      ['call 18', { Comment: 'Seal replaced' }],
      ['call 17', { Begin: '1970-01-01T00:00:00.000Z' }],
    ];
    expect(found(drafts)).toEqual(expected);
    expect(found(await start())).toEqual(expected);

    for (const [technician, server] of [
      ['R18', 'https://server'],
      ['R17', 'https://other'],
    ]) {
      const ofOther = await start(technician, server);
      expect([found(ofOther), ofOther.find(kind, 'call 17')]).toEqual([[], undefined]);
      await ofOther.keep(kind, [{ name: 'call 17', value: 'mine' }]);
      await ofOther.forget(kind, ['call 17']);
      logIn('r17', 'https://Server/');
      expect(found(ofOther)).toEqual(expected);
    }
  });

  it('goes with what the office deletes, and when it is done', async () => {
    const drafts = await start();
    const about = (...records: [string, number][]) => ({ value: 1, about: records });
    await drafts.keep(kind, [
      { name: 'report', ...about(['Task', 17]) },
      { name: 'package', ...about(['Task', 18], ['PurchasePackage', 17]) },
      { name: 'tour', value: 1 },
      { name: 'done', value: 1 },
    ]);
    await drafts.forget(kind, ['done', 'unknown']);
    await drafts.forgetAbout([
      ['Task', '17'],
      ['PurchasePackage', 18],
    ]);
    expect(found(await start())).toEqual([
      ['package', 1],
      ['tour', 1],
    ]);
    const barelyStarted = await startReading();
    await barelyStarted.forgetAbout([['Task', 18]]);
    expect(found(barelyStarted)).toEqual([['tour', 1]]);
  });

  it('is written only where it is new, with what is stored in the same go, and shows nothing to a raw look', async () => {
    const drafts = await start();
    await drafts.keep(
      kind,
      ['boiler', 'cellar'].map((name) => ({ name, value: name })),
    );
    const [before] = await readRaw('drafts');
    const changeMany = vi.spyOn(worker.database, 'changeMany');
    await drafts.keep(kind, [
      { name: 'boiler', value: 'boiler' },
      { name: 'cellar', value: 'wet' },
    ]);
    await drafts.keep(kind, [{ name: 'cellar', value: 'wet' }]);
    expect(changeMany).toHaveBeenCalledOnce();
    expect((await readRaw('drafts'))[0]).toEqual(before);
    expect(new TextDecoder().decode(before.data)).not.toContain('boiler');

    await Promise.all([drafts.keep(kind, [{ name: 'new', value: 1 }]), drafts.forget(kind, ['cellar'])]);
    expect(changeMany).toHaveBeenCalledTimes(2);
    expect(await worker.database.select('drafts', SyncContext.Default)).toHaveLength(2);
  });

  it('is written again after a failure, and into a database that was made anew', async () => {
    const drafts = await start();
    const [logFile, said] = [TestBed.inject(FileLogService), vi.fn()];
    vi.spyOn(logFile, 'writeLogError').mockImplementation(said);
    vi.spyOn(worker.database, 'changeMany').mockRejectedValueOnce(new Error('quota exceeded'));
    const draft = { name: 'call 17', value: 'Seal' };
    await drafts.keep(kind, [draft]);
    expect(said).toHaveBeenCalledOnce();
    await drafts.keep(kind, [draft]);
    expect(await worker.database.select('drafts', SyncContext.Default)).toHaveLength(1);

    await deleteDatabase();
    worker = await startWorker();
    await drafts.storeAll();
    expect(found(await start())).toEqual([['call 17', 'Seal']]);
  });
});
