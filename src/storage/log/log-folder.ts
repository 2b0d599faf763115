import { Injectable } from '@angular/core';
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem';
import { makeFolder } from '../make-folder';

/** The folder with the log files, out of reach of other applications. */
@Injectable({ providedIn: 'root', useFactory: () => new DeviceLogFolder('OXEL_Logs/') })
export abstract class LogFolder {
  abstract create(): Promise<void>;
  abstract list(): Promise<string[]>;
  /** Makes the file when there is none. */
  abstract append(fileName: string, text: string): Promise<void>;
  abstract read(fileName: string): Promise<string>;
  abstract delete(fileName: string): Promise<void>;
}

/** A folder of the device; in a browser, of its file store. */
export class DeviceLogFolder extends LogFolder {
  constructor(private readonly path: string) {
    super();
  }

  create(): Promise<void> {
    return makeFolder(this.at(''));
  }

  async list(): Promise<string[]> {
    const { files } = await Filesystem.readdir(this.at(''));
    return files.map(({ name }) => name);
  }

  async append(fileName: string, data: string): Promise<void> {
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
    return { path: this.path + fileName, directory: Directory.Library };
  }
}
