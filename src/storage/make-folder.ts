import { Filesystem, type ReaddirOptions } from '@capacitor/filesystem';

/**
 * Every platform has its own words for a folder that is there already: one that can be read is fine. Where somebody else was
 * just making the folder around it, the second try finds that.
 */
export async function makeFolder(folder: ReaddirOptions): Promise<void> {
  const make = () => Filesystem.mkdir({ ...folder, recursive: true });
  await make().catch(() => Filesystem.readdir(folder).catch(make));
}
