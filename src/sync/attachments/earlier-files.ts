import { inject, Injectable } from '@angular/core';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import { Drafts } from '../../storage/drafts/drafts';
import { CopyTimesService } from './copy-times';

/**
 * Where earlier versions keep the files: the first ones by the numbers of their calls alone, later ones as it is done now. The
 * first ones delete there whatever bears no number that they know.
 */
const earlierHome = '.mobile-oxel';

/** The drafts by which earlier versions told whose folders a logout had left. */
const leftFiles = 'leftFiles';

/** Brings the files of earlier versions to where they lie now. Such a version may start once more at any time. */
@Injectable({ providedIn: 'root' })
export class EarlierFiles {
  private readonly plugin = inject(AttachmentBridge);
  private readonly copyTimes = inject(CopyTimesService);
  private readonly drafts = inject(Drafts);

  /**
   * What is on its way to the server stays where the queue looks for it, until the next time.
   *
   * @param home of the technician, who gets what lies there without its owner
   */
  async takeOver(homeOfAll: string, home: string, isOnItsWay: (path: string) => boolean): Promise<void> {
    await this.drafts.ready;
    for (const name of await this.namesIn(earlierHome)) {
      const from = `${earlierHome}/${name}`;
      if (!/^-?\d+$/.test(name)) await this.moveHome(from, `${homeOfAll}/${name}`, isOnItsWay);
      else if (!this.drafts.isOfOthers(leftFiles, name)) await this.move(from, home + name, isOnItsWay);
    }
    const named = this.drafts.all(leftFiles).map(({ name }) => name);
    if (named.length) await this.drafts.forget(leftFiles, named);
  }

  /** The paths of what has yet to be taken over. */
  async folders(): Promise<readonly string[]> {
    return (await this.namesIn(earlierHome)).map((name) => `${earlierHome}/${name}`);
  }

  async deleteAll(): Promise<void> {
    await this.plugin.createDir(earlierHome);
    await this.plugin.removeDir(earlierHome);
  }

  private async moveHome(from: string, to: string, isOnItsWay: (path: string) => boolean): Promise<void> {
    for (const call of await this.namesIn(from))
      await this.move(`${from}/${call}`, `${to}/${call}`, isOnItsWay);
    if (!(await this.namesIn(from)).length) await this.plugin.removeDir(from);
  }

  private async move(from: string, to: string, isOnItsWay: (path: string) => boolean): Promise<void> {
    await this.plugin.createDir(to);
    const [old, present] = await Promise.all([from, to].map((folder) => this.plugin.readDir(folder)));
    const newer = new Set(present.files.map(({ name }) => name));
    const movable = old.files.filter(({ name }) => !isOnItsWay(`${from}/${name}`));
    for (const { name } of movable) {
      if (!newer.has(name)) await this.plugin.moveFile(`${from}/${name}`, `${to}/${name}`);
    }
    await this.copyTimes.move(from, to);
    if (movable.length === old.files.length) await this.plugin.removeDir(from);
  }

  private async namesIn(path: string): Promise<readonly string[]> {
    await this.plugin.createDir(path);
    return (await this.plugin.readDir(path)).files.map(({ name }) => name);
  }
}
