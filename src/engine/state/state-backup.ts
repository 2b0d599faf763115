import { delay } from '../../core/utility/functions/functions';
import { endPageWithoutDatabases } from '../../storage/page-end';

/** By their keys; null for what was removed. */
export type StoredTexts = ReadonlyMap<string, string | null>;

const databaseName = 'OxelState';
const table = 'texts';
/** Counted up with each write, here and in the web view's storage: the higher number is the later state. */
const writesKey = 'stateWrites';
const patienceWithDatabase = 3000;

let database: Promise<IDBDatabase> | undefined;

/** What the web view's storage is too full for, by its keys. Until it has room again only the copy outlasts a restart. */
export const textsWithoutRoom = new Map<string, string>();

/**
 * Keeps a second copy of the stored state. The web view holds what its key-value storage takes in memory, under much
 * use for more than a minute, and a phone that ends the application loses it. A transaction outlives that at once.
 */
export async function backUp(texts: StoredTexts): Promise<void> {
  const writes = countWrites() + 1;
  if (!textsWithoutRoom.size) noteWrites(writes);
  const transaction = (await open()).transaction(table, 'readwrite');
  for (const [key, text] of [...texts, [writesKey, String(writes)] as const]) {
    transaction.objectStore(table).put(text, key);
  }
  await new Promise((resolve, reject) => {
    transaction.oncomplete = resolve;
    transaction.onabort = () => reject(transaction.error);
  });
}

/** Puts back what the web view has lost. To be awaited before the stores are made. */
export async function restoreLostState(): Promise<void> {
  const kept = await Promise.race([readLater(countWrites()), delay(patienceWithDatabase)]);
  if (!kept) return;
  for (const [key, text] of kept) if (key !== writesKey) putBack(key, text);
  if (!textsWithoutRoom.size) noteWrites(Number(kept.get(writesKey)));
}

function putBack(key: string, text: string | null): void {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
  } catch {
    // It is told in the log with the first write.
    textsWithoutRoom.set(key, text ?? '');
  }
}

async function readLater(writes: number): Promise<StoredTexts | null> {
  const texts = (await open()).transaction(table).objectStore(table);
  if (!(Number(await resultOf(texts.get(writesKey))) > writes)) return null;
  const [keys, values] = await Promise.all([resultOf(texts.getAllKeys()), resultOf(texts.getAll())]);
  return new Map(keys.map((key, at) => [String(key), values[at] as string | null]));
}

function noteWrites(count: number): void {
  try {
    localStorage.setItem(writesKey, String(count));
  } catch {
    // It is full, which is told elsewhere: then the copy is the later state, and counts as such.
  }
}

function countWrites(): number {
  return Number(localStorage.getItem(writesKey));
}

async function open(): Promise<IDBDatabase> {
  try {
    const opened = await (database ??= resultOf(createDatabase()));
    opened.onclose = reopen;
    return opened;
  } catch (error) {
    forget();
    throw error;
  }
}

function reopen(): void {
  forget();
  open().catch(endPageWithoutDatabases);
}

/** The next access opens it anew. */
function forget(): void {
  database = undefined;
}

function createDatabase(): IDBOpenDBRequest {
  const request = indexedDB.open(databaseName, 1);
  request.onupgradeneeded = () => request.result.createObjectStore(table);
  return request;
}

function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
