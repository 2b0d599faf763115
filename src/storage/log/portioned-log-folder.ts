import type { LogFolder } from './log-folder';

/** Milliseconds whose lines share a file. */
const portion = 600_000;

/**
 * A browser writes a whole file anew for each line that is added to it. So the lines of a day lie there in small files,
 * one for every ten minutes, which look like one from outside.
 */
export class PortionedLogFolder implements LogFolder {
  constructor(private readonly folder: LogFolder) {}

  create(): Promise<void> {
    return this.folder.create();
  }

  async list(): Promise<string[]> {
    const portions = await this.folder.list();
    return [...new Set(portions.map((name) => name.replace(/\.\d+$/, '')))];
  }

  append(fileName: string, text: string): Promise<void> {
    return this.folder.append(`${fileName}.${Math.floor(Date.now() / portion)}`, text);
  }

  async read(fileName: string): Promise<string> {
    return (await this.forEachPortion(fileName, (name) => this.folder.read(name))).join('');
  }

  async delete(fileName: string): Promise<void> {
    await this.forEachPortion(fileName, (name) => this.folder.delete(name));
  }

  private async forEachPortion<T>(fileName: string, work: (name: string) => Promise<T>): Promise<T[]> {
    const portions = (await this.folder.list()).filter((name) => name.startsWith(fileName));
    return Promise.all(portions.sort().map(work));
  }
}
