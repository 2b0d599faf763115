import { Directory, Filesystem } from '@capacitor/filesystem';

/** As the file plugin names them. The version must be its own: a higher one would lock it out of its files. */
const name = 'Disc';
const version = 1;
const table = 'FileStorage';

/** The file plugin has no way to turn back the time of a file, so this writes into its store. */
export async function setTimeOfStoredFile(path: string, time: number): Promise<void> {
  const directory = Directory.Documents;
  // Fails for a file that isn't there, and makes sure that the plugin has set up its store.
  const { uri } = await Filesystem.stat({ path, directory });
  const database = await resultOf(indexedDB.open(name, version));
  try {
    const files = database.transaction(table, 'readwrite').objectStore(table);
    await resultOf(files.put({ ...(await resultOf(files.get(uri))), mtime: time }));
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
