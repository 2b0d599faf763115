import { TestBed } from '@angular/core/testing';
import { FileLogService } from '../../storage/log/file-log.service';
import { restoreLostState, textsWithoutRoom } from './state-backup';
import { StateStorage } from './state-storage';

const tick = () => new Promise((resolve) => setTimeout(resolve));

describe('the storage of the stores', () => {
  const logFile = { writeLogError: vi.fn() };
  let storage: StateStorage;
  let setItem: ReturnType<typeof vi.spyOn>;

  beforeEach(() => {
    localStorage.clear();
    textsWithoutRoom.clear();
    logFile.writeLogError.mockClear();
    TestBed.configureTestingModule({ providers: [{ provide: FileLogService, useValue: logFile }] });
    storage = TestBed.inject(StateStorage);
    setItem = vi.spyOn(Storage.prototype, 'setItem');
  });

  afterEach(() => setItem.mockRestore());

  it('writes once for all changes of a moment, and only what has changed', async () => {
    const app = { lastMobileDataSync: new Date(0) };
    for (const step of [1, 2, 3]) {
      storage.setItem('oxel', { step });
      storage.setItem('app', app);
    }
    expect(storage.getItem('oxel')).toEqual({ step: 3 });
    await tick();
    storage.setItem('app', app);
    await tick();
    expect(setItem.mock.calls).toEqual([
      ['oxel', '{"step":3}'],
      ['app', '{"lastMobileDataSync":"1970-01-01T00:00:00.000Z"}'],
      ['stateWrites', '1'],
    ]);
    expect(['oxel', 'app'].map((key) => storage.getItem(key))).toEqual([{ step: 3 }, app]);
  });

  it('says once in the log that it is full, and again when it was not meanwhile', async () => {
    const full = () => {
      throw new DOMException('exceeded', 'QuotaExceededError');
    };
    for (let writes = 1; writes <= 2; writes++) setItem.mockImplementationOnce(full);
    for (const step of [1, 2, 3]) {
      storage.setItem('oxel', { step });
      await tick();
    }
    expect(logFile.writeLogError).toHaveBeenCalledOnce();
    expect(logFile.writeLogError.mock.calls[0][1]).toContain('"oxel"');
    expect(localStorage.getItem('oxel')).toBe('{"step":3}');
  });

  it('brings back what the web view had not yet written when the application was killed', async () => {
    const keep = async (state: object | undefined) => {
      storage.setItem('oxel', state);
      await new Promise((resolve) => setTimeout(resolve, 20));
    };
    await keep({ step: 1 });
    const onDisk = { ...localStorage };
    await keep({ step: 2 });

    localStorage.clear();
    Object.assign(localStorage, onDisk);
    await restoreLostState();
    expect(storage.getItem('oxel')).toEqual({ step: 2 });

    localStorage.setItem('oxel', '{"step":3}');
    await restoreLostState();
    expect(storage.getItem('oxel')).toEqual({ step: 3 });
  });

  it('keeps the place in the workflow over restarts though the web view has no room for it', async () => {
    localStorage.setItem('oxel', '{"step":1}');
    const refuse = Storage.prototype.setItem;
    setItem.mockImplementation(function (this: Storage, key: string, text: string) {
      if (key === 'oxel') throw new DOMException('exceeded', 'QuotaExceededError');
      refuse.call(this, key, text);
    });
    storage.setItem('oxel', { step: 2 });
    await new Promise((resolve) => setTimeout(resolve, 20));
    for (const _restart of [1, 2]) {
      textsWithoutRoom.clear();
      await restoreLostState();
      expect(storage.getItem('oxel')).toEqual({ step: 2 });
    }
  });

  it('makes up for what found no room anywhere as soon as something else is written', async () => {
    const full = () => {
      throw new DOMException('exceeded', 'QuotaExceededError');
    };
    const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(full);
    setItem.mockImplementation(full);
    storage.setItem('oxel', { step: 2 });
    await vi.waitFor(() => expect(logFile.writeLogError).toHaveBeenCalledTimes(2));

    put.mockRestore();
    setItem.mockRestore();
    storage.setItem('app', { language: 'de' });
    await tick();
    expect(localStorage.getItem('oxel')).toBe('{"step":2}');
  });

  it('gives nothing for what it can not read', () => {
    localStorage.setItem('app', '{"language":');
    expect(storage.getItem('app')).toBeNull();
  });
});
