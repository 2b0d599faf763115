import Dexie from 'dexie';

/** A row as it lies on the device. */
export interface RawRow {
  readonly id: string | number;
  readonly data: ArrayBuffer;
  readonly iv: Uint8Array;
  readonly key?: CryptoKey;
}

/** Reads a table past all code of the application. */
export function readRaw(table: string): Promise<RawRow[]> {
  return inTable(table, 'readonly', (store) => store.getAll());
}

export function writeRaw(table: string, row: object): Promise<IDBValidKey> {
  return inTable(table, 'readwrite', (store) => store.put(row));
}

/** The database as version 8 of the application left it, with its indexes. */
export function createAtVersion8(rows: Readonly<Record<string, readonly object[]>>): Promise<void> {
  // Dexie counts its versions in tens.
  const request = indexedDB.open('OxelDB', 80);
  request.onupgradeneeded = () => {
    for (const [table, contents] of Object.entries(rows)) {
      const store = request.result.createObjectStore(table, { keyPath: 'id', autoIncrement: true });
      for (const index of ['data', 'modified', 'iv']) store.createIndex(index, index);
      for (const row of contents) store.put(row);
    }
  };
  return settled(request).then((database) => database.close());
}

/** Open connections close by themselves, each with a word on the console. */
export async function deleteDatabase(): Promise<void> {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await Dexie.delete('OxelDB');
  warn.mockRestore();
}

async function inTable<T>(
  table: string,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  const database = await settled(indexedDB.open('OxelDB'));
  const result = await settled(work(database.transaction(table, mode).objectStore(table)));
  database.close();
  return result;
}

function settled<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
