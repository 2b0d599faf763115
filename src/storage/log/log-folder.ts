/*
 * Gives the log its folder, chosen when it is first injected. On a native platform the plugin's
 * files are used directly; elsewhere the same device folder is wrapped, so that the lines of a day
 * spread over small files. Callers see one contract either way, and the device folder builds its
 * paths in one helper, which puts them in the library directory.
 */
import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem';
import { makeFolder } from '../make-folder';
import { PortionedLogFolder } from './portioned-log-folder';

/** The folder with the log files, out of reach of other applications. */
@Injectable({ providedIn: 'root', useFactory: openLogFolder })
export abstract class LogFolder {
  abstract create(): Promise<void>;
  abstract list(): Promise<string[]>;
  /** Makes the file when there is none. */
  abstract append(fileName: string, text: string): Promise<void>;
  abstract read(fileName: string): Promise<string>;
  abstract delete(fileName: string): Promise<void>;
}

function openLogFolder(): LogFolder {
  const folder = new DeviceLogFolder();
  return Capacitor.isNativePlatform() ? folder : new PortionedLogFolder(folder);
}

/**
 * The slash at the end counts: the empty name gives the folder itself, a file name a path inside
 * it.
 */
const folderPath = 'OXEL_Logs/';

/** A folder of the device; in a browser, of its file store. */
class DeviceLogFolder implements LogFolder {
  create(): Promise<void> {
    return makeFolder(this.at(''));
  }

  async list(): Promise<string[]> {
    const { files } = await Filesystem.readdir(this.at(''));
    return files.map(({ name }) => name);
  }

  async append(fileName: string, data: string): Promise<void> {
    // Without an encoding the plugin would take the text for base64.
    await Filesystem.appendFile({ ...this.at(fileName), data, encoding: Encoding.UTF8 });
  }

  async read(fileName: string): Promise<string> {
    const { data } = await Filesystem.readFile({ ...this.at(fileName), encoding: Encoding.UTF8 });
    return typeof data === 'string' ? data : data.text();
  }

  async delete(fileName: string): Promise<void> {
    await Filesystem.deleteFile(this.at(fileName));
  }

  private at(fileName: string): { path: string; directory: Directory } {
    return { path: folderPath + fileName, directory: Directory.Library };
  }
}
