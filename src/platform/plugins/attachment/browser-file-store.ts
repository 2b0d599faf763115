import { Directory, Filesystem } from '@capacitor/filesystem';

/** As the file plugin names them. The version must be its own: a higher one would lock it out of its files. */
const name = 'Disc';
const version = 1;
const table = 'FileStorage';

interface StoredFile {
  readonly path: string;
  readonly folder: string;
  /** When it was changed, in milliseconds since the epoch. */
  readonly mtime: number;
}

/** The file plugin has no way to turn back the time of a file. */
export function setTimeOfStoredFile(path: string, mtime: number): Promise<void> {
  return changeStoredFile(path, (file) => ({ ...file, mtime }));
}

/** The file plugin deletes the file before it writes the new one: without room for that, both are gone. */
export function renameStoredFile(path: string, newName: string): Promise<void> {
  return changeStoredFile(path, (file) => ({ ...file, path: `${file.folder}/${newName}` }));
}

/** All or nothing. */
async function changeStoredFile(path: string, change: (file: StoredFile) => StoredFile): Promise<void> {
  // Fails for a file that isn't there, and makes sure that the plugin has set up its store.
  const { uri } = await Filesystem.stat({ path, directory: Directory.Documents });
  const database = await resultOf(indexedDB.open(name, version));
  try {
    const transaction = database.transaction(table, 'readwrite');
    const files = transaction.objectStore(table);
    const changed = change(await resultOf(files.get(uri)));
    files.put(changed);
    if (changed.path !== uri) files.delete(uri);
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
