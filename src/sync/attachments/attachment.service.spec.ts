import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import type { PickedFile } from '../../platform/plugins/attachment/attachment.plugin';
import { SetActiveResource, SetServerUrl } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import { oxelEngineDefaults } from '../../state/oxel/oxel-engine-state';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { FileLogService } from '../../storage/log/file-log.service';
import { EngineStateFake } from '../data/engine-state.fixture';
import { LoginSubject } from '../authentication/login-subject';
import { serializeRequest } from '../messages/request-body';
import type { QueueEntry, RequestQueueItem } from '../queue/request-queue-item';
import { RequestService } from '../queue/request.service';
import { AttachmentService } from './attachment.service';

/** The files lie in the browser's store, as they do in the application. */
describe('AttachmentService', () => {
  const log = { writeLogMessage: vi.fn(), writeLogError: vi.fn() };
  const addRequests = vi.fn();
  const waiting = signal<readonly QueueEntry[]>([]);
  const settings = new Map<string, unknown>();
  let disk: DraftDisk;
  let attachments: AttachmentService;

  beforeEach(async () => {
    vi.clearAllMocks();
    settings.clear();
    waiting.set([]);
    disk = new DraftDisk();
    start();
    await attachments.deleteAllFiles();
  });

  function start(resource = 'R17', serverUrl = 'https://one'): void {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideStore([AppState, EntitiesState, EngineStateFake]),
        { provide: FileLogService, useValue: log },
        disk.provider,
        { provide: RequestService, useValue: { addRequests, waitingRequests: waiting } },
        {
          provide: EncryptedSettings,
          useValue: {
            read: async (name: string) => settings.get(name),
            keep: async (name: string, value: unknown) => void settings.set(name, value),
          },
        },
      ],
    });
    TestBed.inject(Store).dispatch([new SetActiveResource(resource), new SetServerUrl(serverUrl)]);
    attachments = TestBed.inject(AttachmentService);
  }

  /** With these calls on the device. */
  function logIn(...calls: number[]): void {
    const records = calls.map((Nr) => ({ Nr }));
    TestBed.inject(Store).dispatch(new CreateOrReplace('Task', records));
    TestBed.inject(LoginSubject).next(true);
    attachments.observeFileDirectory();
  }

  async function folders(): Promise<string[]> {
    await attachments.createDir();
    return (await attachments.readDir()).files.map(({ name }) => name);
  }

  const filesOf = async (callNr: number) => (await attachments.readDir(callNr)).files.map(({ name }) => name);

  it('keeps the files of each call in a folder of its own', async () => {
    expect(await attachments.saveFile(100, 'a.txt', 'data:text/plain;base64,QQ==')).toBe(true);
    await attachments.createDir(100);
    expect(await attachments.readFile(100, 'a.txt')).toEqual({ data: 'QQ==' });
    expect(await attachments.deleteFile(100, 'a.txt')).toBe(true);
    expect(await attachments.deleteFile(100, 'a.txt')).toBe(false);
    expect(log.writeLogError).toHaveBeenLastCalledWith(expect.anything(), 'Unable to Delete File');
  });

  it('tells when a file could not be written', async () => {
    expect(await attachments.saveFile(100, 'a.txt', 'no base64!')).toBe(false);
    expect(log.writeLogError).toHaveBeenLastCalledWith(expect.anything(), 'Unable to write file');
  });

  const { put } = IDBObjectStore.prototype;

  it.each<[string, typeof put]>([
    [
      'has no room left, which it sees only after the write',
      function (this: IDBObjectStore, value) {
        const request = put.call(this, value);
        request.addEventListener('success', () => this.transaction.abort());
        return request;
      },
    ],
    [
      'finds the file too large, and never answers the write',
      function (this: IDBObjectStore) {
        this.transaction.abort();
        return new EventTarget() as IDBRequest;
      },
    ],
  ])('loses no file and tells no success when the browser %s', async (_what, refuse) => {
    await attachments.saveFile(100, 'a.txt', 'QQ==');
    const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(refuse);
    const item = { Name: 'c', fileExt: 'txt', mimeType: 'text/plain', fullName: 'a.txt' };
    const isDone = [
      await attachments.saveFile(100, 'a.txt', 'Qg=='),
      await attachments.saveFile(100, 'b.txt', 'Qg=='),
      await attachments.renameFile(100, item, 'a'),
    ];
    full.mockRestore();
    expect(isDone).toEqual([false, false, false]);
    expect(await filesOf(100)).toEqual(['a.txt']);
    expect(await attachments.readFile(100, 'a.txt')).toEqual({ data: 'QQ==' });
  });

  it.each(['../100/a.txt', '..', '', 'b/c.txt', 'b\\c.txt'])(
    'never leaves the folder for %j',
    async (name) => {
      await attachments.saveFile(100, 'a.txt', 'QQ==');
      expect(await attachments.saveFile(7, name, 'QQ==')).toBe(false);
      expect(await attachments.deleteFile(7, name)).toBe(false);
      await expect(attachments.readFile(7, name)).rejects.toThrow();
      await expect(attachments.removeDir(name)).rejects.toThrow();
      expect([await folders(), await filesOf(100)]).toEqual([['100'], ['a.txt']]);
    },
  );

  it.each([
    ['image/png', 'front', 'front.png'],
    [undefined, 'front', 'front'],
    ['image/png', '../7/front', 'front.png'],
    ['image/png', 'front/', 'IMG_1.png'],
    ['image/png', '..', 'IMG_1.png'],
  ])('renames a file of the type %s to %j', async (mimeType, Name, fullName) => {
    await attachments.saveFile(100, 'IMG_1.png', 'QQ==');
    const item = { Name, fileExt: 'png', mimeType, fullName: 'IMG_1.png' };
    expect(await attachments.renameFile(100, item, 'IMG_1')).toBe(fullName !== 'IMG_1.png');
    expect([item.fullName, await filesOf(100)]).toEqual([fullName, [fullName]]);
  });

  it('takes the last part of the names that others give, and saves no file without a name', async () => {
    const files = ['../7/x.pdf', '..', undefined, 'y.pdf'].map((name) => ({ name }) as PickedFile);
    vi.spyOn(TestBed.inject(AttachmentBridge), 'getDocument').mockResolvedValue(files);
    const names = (await attachments.getDocument(false)).map(({ name }) => name);
    expect(names).toEqual(['x.pdf', '', '', 'y.pdf']);
    expect(await attachments.saveFile(100, '', 'QQ==')).toBe(false);
  });

  it('gives a copy the time of the server’s file until it is changed, also after a restart', async () => {
    const timeOf = async () => Number((await attachments.getModificationDate(100, 'a.txt')).modDate);
    const clock = vi.spyOn(Date, 'now').mockReturnValue(2000);
    await attachments.saveFile(100, 'a.txt', 'QQ==');
    expect(await timeOf()).toBe(2000);
    await attachments.setModificationDate(new Date(1000), 100, 'a.txt');
    expect(await timeOf()).toBe(1000);

    start();
    expect(await timeOf()).toBe(1000);

    clock.mockReturnValue(3000);
    await attachments.saveFile(100, 'a.txt', 'Qg==');
    expect(await timeOf()).toBe(3000);
    clock.mockRestore();
  });

  it('counts a file as sent once the server has it as it is now', async () => {
    const isSent = async () => (await attachments.getModificationDate(100, 'a.txt')).isSent;
    await attachments.saveFile(100, 'a.txt', 'QQ==');
    const { own: time } = await attachments.getModificationDate(100, 'a.txt');
    const file = { path: attachments.getPath(100, 'a.txt'), size: 1, time };
    waiting.set([{ index: 1, item: { file } as RequestQueueItem }]);
    expect(attachments.isWaiting(100, 'a.txt', time)).toBe(true);
    expect(attachments.isWaiting(100, 'a.txt', 'later')).toBe(false);
    expect([await isSent(), await attachments.hasUnsentFiles(100)]).toEqual([false, true]);

    waiting.set([]);
    await attachments.noteArrival(file);
    expect([await isSent(), await attachments.hasUnsentFiles(100)]).toEqual([true, false]);
    await attachments.saveFile(100, 'a.txt', 'Qg==');
    expect(await isSent()).toBe(false);
  });

  it('deletes the files of calls that have left the device, unless they are on their way', async () => {
    for (const callNr of [1, 100, 200, 300]) await attachments.saveFile(callNr, 'a.txt', 'QQ==');
    const file = { path: attachments.getPath(100, 'a.txt'), size: 1, time: '' };
    waiting.set([{ index: 1, item: { file } as RequestQueueItem }]);
    logIn(200);
    await vi.waitFor(async () => expect(await folders()).toEqual(['100', '200']));
  });

  it('keeps the files of a customer’s call, which is worked on without being stored', async () => {
    for (const callNr of [100, 200, 300]) await attachments.saveFile(callNr, 'a.txt', 'QQ==');
    const store = TestBed.inject(Store);
    const process = { guid: 'call', impl: 'call-process', entityId: 300, pendingActivityGuids: [] };
    store.reset({ ...store.snapshot(), oxel: { ...oxelEngineDefaults, instances: { call: process } } });
    logIn(100);
    await vi.waitFor(async () => expect(await folders()).toEqual(['100', '300']));
  });

  it('leaves at the logout what the server lacks, to its owner at his server alone', async () => {
    logIn(100, 200);
    for (const callNr of [100, 200]) await attachments.saveFile(callNr, 'sent.txt', 'QQ==');
    await attachments.saveFile(100, 'unsent.txt', 'QQ==');
    for (const callNr of [100, 200]) await attachments.rememberSent(callNr, 'sent.txt');
    await attachments.leaveFiles();
    expect([await folders(), await filesOf(100)]).toEqual([['100'], ['unsent.txt']]);

    for (const [resource, server] of [
      ['S17', 'https://one'],
      ['R17', 'https://other'],
    ]) {
      start(resource, server);
      logIn(100);
      await attachments.createDir(100);
      expect(await filesOf(100)).toEqual([]);
      expect(await attachments.hasLeftFiles()).toBe(true);
      await attachments.leaveFiles();
    }

    start('r17', 'https://one/');
    logIn(100);
    expect(await filesOf(100)).toEqual(['unsent.txt']);
    await attachments.deleteAllFiles();
    expect(await attachments.hasLeftFiles()).toBe(false);
  });

  it('leaves at the logout a folder that can not be read, and what else the server lacks', async () => {
    logIn(100, 200);
    for (const callNr of [100, 200]) await attachments.saveFile(callNr, 'unsent.txt', 'QQ==');
    const { readDir } = attachments;
    vi.spyOn(attachments, 'readDir').mockImplementation((callNr) =>
      callNr === 200 ? Promise.reject(new Error('busy')) : readDir.call(attachments, callNr),
    );
    await attachments.leaveFiles();

    start();
    expect(await folders()).toEqual(['100', '200']);
  });

  it('sends a file behind everything else that waits', async () => {
    const attachment = { Name: 'a.txt', Data: 'QQ==', ContentType: 'text/plain' };
    await attachments.upload({ Nr: 100, Id: 'C-100' }, attachment);
    expect(serializeRequest(addRequests.mock.lastCall![0][0].request)).toMatch(
      /<QVID>100<\/QVID>.*<ExtID>C-100<\/ExtID>.*<ExtendedResponse>.*<Name>a.txt<\/Name>/s,
    );
  });
});
