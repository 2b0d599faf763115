import { WebPlugin } from '@capacitor/core';
import { base64ToBlob } from '../../../core/utility/files/base64';
import type { AttachmentPlugin, SharedFile } from './attachment.plugin';

const longEnoughToRead = 40_000;

/** Shares files where the browser can, and else saves them. */
export class AttachmentPluginWeb extends WebPlugin implements AttachmentPlugin {
  async sendFile({ fileName, fileType, base64 }: SharedFile): Promise<void> {
    const file = new File([base64ToBlob(base64, fileType)], fileName, { type: fileType });
    if (!(await this.share(file))) this.download(file);
  }

  download(file: File): void {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(file);
    link.download = file.name;
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), longEnoughToRead);
  }

  /** False when the browser can't. A sheet closed without a choice is an answer too. */
  private async share(file: File): Promise<boolean> {
    if (!navigator.canShare?.({ files: [file] })) return false;
    try {
      await navigator.share({ files: [file] });
      return true;
    } catch (error) {
      // eslint-disable-next-line no-console
      console.warn('Unsuccessful share:', error);
      return error instanceof DOMException && error.name === 'AbortError';
    }
  }
}
