import { inject, Injectable } from '@angular/core';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import { Drafts } from '../../storage/drafts/drafts';
import { CopyTimesService } from './copy-times';

/** Holds a folder for each technician at his server. */
export const homeOfAll = '.mobile-oxel';

/** The drafts by which earlier versions told whose folders a logout had left. */
const leftFiles = 'leftFiles';

/** Earlier versions kept the files of all technicians and servers together, by the numbers of their calls alone. */
@Injectable({ providedIn: 'root' })
export class EarlierFiles {
  private readonly plugin = inject(AttachmentBridge);
  private readonly copyTimes = inject(CopyTimesService);
  private readonly drafts = inject(Drafts);

  /** What is on its way to the server stays where the queue looks for it, until the next time. */
  async takeOver(home: string, isOnItsWay: (path: string) => boolean): Promise<void> {
    await this.drafts.ready;
    const { files } = await this.plugin.readDir(homeOfAll);
    const calls = files.map(({ name }) => name).filter((name) => /^-?\d+$/.test(name));
    for (const call of calls) {
      if (!this.drafts.isOfOthers(leftFiles, call))
        await this.move(`${homeOfAll}/${call}`, home + call, isOnItsWay);
    }
    const named = this.drafts.all(leftFiles).map(({ name }) => name);
    if (named.length) await this.drafts.forget(leftFiles, named);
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
}
