/*
 * Checks how LocalDatabase encrypts, stores and recovers rows by comparing what select returns
 * with what lies in IndexedDB. A test opens a database, commits rows and reads them back, often
 * past the class through readRaw and writeRaw. Failures are brought about by spies on the
 * browser's own IndexedDB and crypto objects. These are restored after each test before the
 * database is deleted, so that every test starts with no rows and no key.
 */
import { EntitySchema } from '../../core/entities/entity-schema';
import { LocalDatabase } from './local-database';
import { createAtVersion8, deleteDatabase, readRaw, writeRaw } from './raw-database.fixture';

const record = { Nr: 17, Name: 'Leaking boiler in the cellar' };

afterEach(async () => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  await deleteDatabase();
});

it('shows no record to a raw look, however often it is written', async () => {
  const database = await LocalDatabase.open();
  await database.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
  // Read before the second commit, which replaces the row under the same id.
  const [first] = await readRaw('Task');
  await database.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
  const [second] = await readRaw('Task');

  const bytes = [first, second].map(({ data }) => new Uint8Array(data));
  for (const row of bytes) expect(new TextDecoder().decode(row)).not.toContain('boiler');
  // With one key and the same text, AES-CBC gives the same bytes unless the iv differs, so each
  // write needs a fresh one.
  expect(bytes[0]).not.toEqual(bytes[1]);
  expect(first.iv).not.toEqual(second.iv);
  expect(await database.select('Task')).toEqual([record]);
});

it('leaves out a damaged row and reads all others', async () => {
  const database = await LocalDatabase.open();
  await database.commit([{ table: 'Task', put: [1, 2, 3].map((Nr) => ({ id: Nr, data: { Nr } })) }]);
  const [, row] = await readRaw('Task');
  const iv = new Uint8Array(row.iv);
  // In AES-CBC a flipped bit in the iv flips the same bit of the first decrypted byte and leaves
  // the padding whole. Decryption therefore succeeds, but a JSON text now starts with "z" (122) in
  // place of "{" (123) and can't be parsed.
  iv[0] ^= 1;
  await writeRaw('Task', { ...row, iv });
  expect(await database.select('Task')).toEqual([{ Nr: 1 }, { Nr: 3 }]);
});

describe('the key of the device', () => {
  it('is made once and cannot be taken out', async () => {
    await (await LocalDatabase.open()).commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
    // A second instance reads the row, so it must have found the stored key and not made its own.
    expect(await (await LocalDatabase.open()).select('Task')).toEqual([record]);
    const keys = await readRaw('keys');
    expect(keys).toHaveLength(1);
    await expect(crypto.subtle.exportKey('raw', keys[0].key!)).rejects.toThrow();
  });

  it('is never replaced because its table could not be read', async () => {
    await LocalDatabase.open();
    const [before] = await readRaw('keys');
    const generateKey = vi.spyOn(crypto.subtle, 'generateKey');
    // The key is looked up with toArray, which reads through getAll. The error has to pass through
    // open: taken for an empty table, it would lead to a new key that can't read the existing
    // rows.
    vi.spyOn(IDBObjectStore.prototype, 'getAll').mockImplementation(() => {
      throw new DOMException('the disk is tired', 'UnknownError');
    });
    await expect(LocalDatabase.open()).rejects.toThrow('the disk is tired');
    vi.restoreAllMocks();
    expect(generateKey).not.toHaveBeenCalled();
    expect(await readRaw('keys')).toEqual([before]);
  });

  it('is shared by two windows that start at the same time', async () => {
    // Both may find no key and make one. The check inside the write transaction lets the later one
    // take over the key already stored; otherwise the other window could not read this row.
    const [one, other] = await Promise.all([LocalDatabase.open(), LocalDatabase.open()]);
    await one.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
    expect(await other.select('Task')).toEqual([record]);
  });
});

it('keeps the row that is there when the new one cannot be encrypted', async () => {
  const database = await LocalDatabase.open();
  await database.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
  vi.spyOn(crypto.subtle, 'encrypt').mockRejectedValue(new Error('out of memory'));
  // Removal and new row belong to one commit. If the removal took effect although encryption
  // failed, the record would be lost.
  const write = database.commit([{ table: 'Task', remove: [17], put: [{ id: 17, data: {} }] }]);
  await expect(write).rejects.toThrow('out of memory');
  expect(await database.select('Task')).toEqual([record]);
});

it('writes on after the web view has ended a transaction that waited for rows to be encrypted', async () => {
  const database = await LocalDatabase.open();
  // The spy still calls the real get and remembers the store it was called on, which leads to the
  // transaction to be aborted.
  const get = vi.spyOn(IDBObjectStore.prototype, 'get');
  const encrypt = vi.spyOn(crypto.subtle, 'encrypt').mockImplementation(async () => {
    // A call of get shows that the transaction is open while the row is still being encrypted.
    // Only then is there something to abort.
    await vi.waitFor(() => expect(get).toHaveBeenCalled());
    (get.mock.contexts.at(-1) as IDBObjectStore).transaction.abort();
    return new ArrayBuffer();
  });
  const write = database.commit([{ table: 'Customer' }, { table: 'Task', put: [{ id: 17, data: record }] }]);
  await expect(write).rejects.toThrow('ended the transaction');
  // Otherwise the next commit would have its transaction aborted in the same way.
  encrypt.mockRestore();
  await database.commit([{ table: 'Task', put: [{ id: 18, data: record }] }]);
  // Both rows hold the same record, so a single result means that row 17 was not stored and row 18
  // was.
  expect(await database.select('Task')).toEqual([record]);
});

describe('a write that the phone interrupts', () => {
  it('is stored at the second try', async () => {
    const database = await LocalDatabase.open();
    // Set up after open, so the first recorded call belongs to the commit and not to the storing
    // of the key. Only that call fails; the next one reaches the real put.
    const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
      (put.mock.contexts[0] as IDBObjectStore).transaction.abort();
      throw new DOMException('the application is out of sight', 'AbortError');
    });
    await database.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
    expect(await database.select('Task')).toEqual([record]);
  });

  it('is stored also when the database is closed and cannot be opened again at once', async () => {
    const open = vi.spyOn(IDBFactory.prototype, 'open');
    const database = await LocalDatabase.open();
    const connection = (open.mock.results[0].value as IDBOpenDBRequest).result;
    connection.close();
    // A browser raises no close event for a connection that was closed by a call, so the handler
    // is called by hand to tell the database of the loss.
    connection.onclose!(new Event('close'));
    // The first attempt to open again fails too, so the commit has to try more than once.
    open.mockImplementationOnce(() => {
      throw new DOMException('the connection is lost', 'InvalidStateError');
    });
    await database.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
    expect(await database.select('Task')).toEqual([record]);
  });
});

it('opens a database of version 8 with all tables of today and keeps its rows', async () => {
  const reason = { id: 1, data: '{"NR":1,"Name":"Wrong size"}', iv: new Uint8Array(16) };
  // Only these three tables exist beforehand; opening has to add the others without touching the
  // row.
  await createAtVersion8({ keys: [], Task: [], OrderReturnsReason: [reason] });
  const database = await LocalDatabase.open();
  expect(database.tableNames).toEqual(expect.arrayContaining(Object.keys(EntitySchema)));
  // The exact number also reveals a table that was added or lost outside EntitySchema.
  expect(database.tableNames).toHaveLength(54);
  expect(await readRaw('OrderReturnsReason')).toMatchObject([{ id: 1, data: reason.data }]);
  // This table was not among the three, so the write shows that an added one can be used.
  await database.commit([{ table: 'ReportDictionary', put: [{ id: 1, data: record }] }]);
  expect(await database.select('ReportDictionary')).toEqual([record]);
});

it('stores clear text where there is no encryption, but never the login', async () => {
  vi.stubGlobal('crypto', {});
  const database = await LocalDatabase.open();
  // Put in past the class, as a clear row that is already there, to show that settings can still
  // be read without encryption.
  await writeRaw('settings', { id: 'useSessions', data: '{"useSessions":true}', iv: new Uint8Array(16) });
  await database.commit([
    { table: 'Task', put: [{ id: 17, data: record }] },
    { table: 'settings', put: [{ id: 'token', data: { token: 'UjE3' } }] },
    { table: 'settings', put: [{ id: 'typedValues', data: { typedValues: 'Seal' }, mayLieOpen: true }] },
  ]);
  const [row] = await readRaw('Task');
  expect([row.id, row.data, ...row.iv]).toEqual([17, JSON.stringify(record), ...Array(16).fill(0)]);
  // The token is missing because its row was not marked with mayLieOpen. The others come in the
  // order of their ids, "typedValues" before "useSessions".
  expect(await database.select('settings')).toEqual([{ typedValues: 'Seal' }, { useSessions: true }]);

  vi.unstubAllGlobals();
  const encrypted = await LocalDatabase.open();
  // Once there is encryption, the clear row counts as unreadable and is left out. Writing id 17
  // again replaces it.
  expect(await encrypted.select('Task')).toEqual([]);
  await encrypted.commit([{ table: 'Task', put: [{ id: 17, data: record }] }]);
  // Another instance reads the new row, so the key made after the start without encryption was
  // stored.
  expect(await (await LocalDatabase.open()).select('Task')).toEqual([record]);
});
