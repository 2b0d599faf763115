import { WebPlugin } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { base64ToBlob } from '../../../core/utility/files/base64';
import { joinFileName } from '../../../core/utility/files/file-names';
import { getFileExtension, getMimeType } from '../../../core/utility/files/mime-types';
import type {
  AttachmentPlugin,
  FileReference,
  FileRenaming,
  PickedFiles,
  SharedFile,
} from './attachment.plugin';
import { moveStoredFile, setTimeOfStoredFile } from './browser-file-store';
import { chooseFiles } from './choose-files';

const directory = Directory.Documents;
const longEnoughToRead = 40_000;

/** Shares files where the browser can, and else saves them. */
export class AttachmentPluginWeb extends WebPlugin implements AttachmentPlugin {
  async sendFile({ fileName, fileType, base64 }: SharedFile): Promise<void> {
    const isNamedByType = getMimeType(fileName) === fileType;
    // Browsers refuse to share a file without the ending of its type.
    const name = isNamedByType ? fileName : joinFileName(fileName, getFileExtension(fileType));
    const file = new File([base64ToBlob(base64, fileType)], name, { type: fileType });
    if (!(await this.share(file))) this.download(file);
  }

  async openFile({ fileUri, fileType }: FileReference & { readonly fileType: string }): Promise<void> {
    const { data } = await Filesystem.readFile({ path: fileUri, directory });
    const content = typeof data === 'string' ? base64ToBlob(data, fileType) : data;
    this.download(new File([content], fileUri.slice(fileUri.lastIndexOf('/') + 1), { type: fileType }));
  }

  async renameFile({ fileUri, oldName, newName }: FileRenaming): Promise<void> {
    await moveStoredFile(`${fileUri}/${oldName}`, `${fileUri}/${newName}`);
  }

  async deleteFile({ fileUri }: FileReference): Promise<void> {
    await Filesystem.deleteFile({ path: fileUri, directory });
  }

  async getModifyDate({ fileUri }: FileReference): Promise<{ modDate: string }> {
    const { mtime } = await Filesystem.stat({ path: fileUri, directory });
    return { modDate: String(mtime) };
  }

  async setModifyDate({
    fileUri,
    lastModify,
  }: FileReference & { readonly lastModify: string }): Promise<void> {
    await setTimeOfStoredFile(fileUri, Number(lastModify));
  }

  async getDocument({ filterForImages }: { readonly filterForImages: boolean }): Promise<PickedFiles> {
    return { dataCall: await chooseFiles(filterForImages) };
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
