import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { FileInfo } from '@capacitor/filesystem';
import { getMimeType } from '../../../../core/utility/files/mime-types';
import { noop } from '../../../../core/utility/functions/functions';
import { oneAfterAnother } from '../../../../core/utility/functions/one-after-another';
import { AttachmentService } from '../../../../sync/attachments/attachment.service';
import { drawPreview } from './draw-preview';

interface Preview {
  /** Of the photo, when it was drawn. */
  readonly state: string;
  /** A data URL; the empty text until it is drawn, and where it can't be. */
  readonly picture: string;
}

/** Shows photos in a list without keeping them: each has megabytes, and many more once it is drawn. */
@Injectable()
export class PhotoPreviews {
  private readonly files = inject(AttachmentService);
  private readonly previews = signal<Readonly<Record<string, Preview>>>({});
  private readonly inTurn = oneAfterAnother();
  private isClosed = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.isClosed = true));
  }

  of(fileName: string): string {
    return this.previews()[fileName]?.picture ?? '';
  }

  /** Draws the photos among the files that are new or have changed. */
  follow(callNr: number, files: readonly FileInfo[]): void {
    for (const { name, mtime, size } of files) {
      const state = [callNr, mtime, size].join();
      if (!getMimeType(name)?.startsWith('image/') || this.previews()[name]?.state === state) continue;
      this.keep(name, { state, picture: '' });
      // Without a picture the list shows the sign of its kind.
      this.inTurn(() => this.draw(callNr, name, state)).catch(noop);
    }
  }

  /** The file is written anew, whatever its time says. */
  forget(fileName: string): void {
    this.keep(fileName, { state: '', picture: '' });
  }

  private async draw(callNr: number, name: string, state: string): Promise<void> {
    if (this.isClosed || this.previews()[name].state !== state) return;
    const picture = await drawPreview(await this.files.readBlob(callNr, name));
    if (this.previews()[name].state === state) this.keep(name, { state, picture });
  }

  private keep(name: string, preview: Preview): void {
    this.previews.update((previews) => ({ ...previews, [name]: preview }));
  }
}
