import { Directory, Filesystem } from '@capacitor/filesystem';
import { base64Decode, base64ToBlob } from '../../../core/utility/files/base64';
import { makeFolder } from '../../../storage/make-folder';

/** As the file plugin names them. The version must be its own: a higher one would lock it out of its files. */
const name = 'Disc';
const version = 1;
const table = 'FileStorage';

const directory = Directory.Documents;

interface StoredFile {
  readonly path: string;
  readonly folder: string;
  /** When it was changed, in milliseconds since the epoch. */
  readonly mtime: number;
}

/**
 * The file plugin tells success before the browser has looked for room, and nothing ever of a file that is too large
 * for the browser. And it keeps texts, which are all read whenever the folder is listed: a blob stays on the disk.
 *
 * @param base64 the content
 */
export async function writeStoredFile(path: string, base64: string): Promise<void> {
  if (btoa(base64Decode(base64)) !== base64) throw new Error('the content is no base64');
  const content = base64ToBlob(base64);
  const parent = { path: path.slice(0, path.lastIndexOf('/')), directory };
  await Filesystem.stat(parent).catch(() => makeFolder(parent));
  const now = Date.now();
  const place = await placeOf(path);
  const file = { ...place, type: 'file', size: content.size, ctime: now, mtime: now, content };
  await inOneGo((files) => files.put(file));
}

/** The file plugin has no way to turn back the time of a file. */
export function setTimeOfStoredFile(path: string, mtime: number): Promise<void> {
  return changeStoredFile(path, (file) => ({ ...file, mtime }));
}

/** The file plugin deletes the file before it writes the new one: without room for that, both are gone. */
export async function moveStoredFile(path: string, newPath: string): Promise<void> {
  const place = await placeOf(newPath);
  await changeStoredFile(path, (file) => ({ ...file, ...place }));
}

async function placeOf(path: string): Promise<Pick<StoredFile, 'path' | 'folder'>> {
  const { uri } = await Filesystem.getUri({ path, directory });
  return { path: uri, folder: uri.slice(0, uri.lastIndexOf('/')) };
}

async function changeStoredFile(path: string, change: (file: StoredFile) => StoredFile): Promise<void> {
  // Fails for a file that isn't there.
  const { uri } = await Filesystem.stat({ path, directory });
  await inOneGo(async (files) => {
    const changed = change(await resultOf(files.get(uri)));
    files.put(changed);
    if (changed.path !== uri) files.delete(uri);
  });
}

/** All or nothing. To be called after the file plugin, which sets up the store. */
async function inOneGo(change: (files: IDBObjectStore) => unknown): Promise<void> {
  const database = await resultOf(indexedDB.open(name, version));
  try {
    const transaction = database.transaction(table, 'readwrite');
    await change(transaction.objectStore(table));
    await endOf(transaction);
  } finally {
    database.close();
  }
}

function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function endOf(transaction: IDBTransaction): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
  });
}
