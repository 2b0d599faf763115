import { Filesystem, type ReaddirOptions } from '@capacitor/filesystem';

/** Every platform has its own words for a folder that is there already: one that can be read is fine. */
export async function makeFolder(folder: ReaddirOptions): Promise<void> {
  try {
    await Filesystem.mkdir({ ...folder, recursive: true });
  } catch (error) {
    await Filesystem.readdir(folder).catch(() => Promise.reject(error));
  }
}
