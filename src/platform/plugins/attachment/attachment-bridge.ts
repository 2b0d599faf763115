import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Directory, type FileInfo, Filesystem } from '@capacitor/filesystem';
import { map, type Observable } from 'rxjs';
import { base64ToBlob } from '../../../core/utility/files/base64';
import { blobToDataUrl, splitDataUrl } from '../../../core/utility/files/data-url';
import { makeFolder } from '../../../storage/make-folder';
import { pluginEvents } from '../plugin-events';
import { registerWithFallback } from '../register-with-fallback';
import type {
  AttachmentPlugin,
  FileReference,
  FileRenaming,
  PickedFile,
  SharedFile,
  SharedFiles,
} from './attachment.plugin';
import { writeStoredFile } from './browser-file-store';

const Attachment = registerWithFallback<AttachmentPlugin>(
  'Attachment',
  async () => new (await import('./attachment-plugin-web')).AttachmentPluginWeb(),
);

/** Files in the phone's documents folder, and what the phone does with them. */
@Injectable({ providedIn: 'root' })
export class AttachmentBridge {
  createDir(path: string): Promise<void> {
    return makeFolder(at(path));
  }

  readDir(path: string): Promise<{ readonly files: readonly FileInfo[] }> {
    return Filesystem.readdir(at(path));
  }

  async removeDir(path: string): Promise<void> {
    await Filesystem.rmdir({ ...at(path), recursive: true });
  }

  getUri(path: string): Promise<{ readonly uri: string }> {
    return Filesystem.getUri(at(path));
  }

  /** The content as base64. */
  async readFile(path: string): Promise<{ readonly data: string }> {
    const { data } = await Filesystem.readFile(at(path));
    return { data: typeof data === 'string' ? data : splitDataUrl(await blobToDataUrl(data)).base64 };
  }

  async readBlob(path: string): Promise<Blob> {
    const { data } = await Filesystem.readFile(at(path));
    return typeof data === 'string' ? base64ToBlob(data) : data;
  }

  /** @param data base64 or a data URL */
  async saveFile(path: string, data: string): Promise<void> {
    // Servers may write it in lines, which phones and browsers refuse.
    const base64 = splitDataUrl(data).base64.replace(/\s/g, '');
    if (Capacitor.isNativePlatform())
      await Filesystem.writeFile({ ...at(path), data: base64, recursive: true });
    else await writeStoredFile(path, base64);
  }

  sendFile(file: SharedFile): Promise<void> {
    return Attachment.sendFile(file);
  }

  openFile(file: FileReference & { readonly fileType: string }): Promise<void> {
    return Attachment.openFile(file);
  }

  renameFile(renaming: FileRenaming): Promise<void> {
    return Attachment.renameFile(renaming);
  }

  deleteFile(file: FileReference): Promise<void> {
    return Attachment.deleteFile(file);
  }

  getModifyDate(file: FileReference): Promise<{ readonly modDate: string }> {
    return Attachment.getModifyDate(file);
  }

  setModifyDate(file: FileReference & { readonly lastModify: string }): Promise<void> {
    return Attachment.setModifyDate(file);
  }

  async getDocument(filterForImages: boolean): Promise<readonly PickedFile[]> {
    return (await Attachment.getDocument({ filterForImages })).dataCall;
  }

  /** Files that other applications hand to this one, for as long as somebody subscribes. */
  sharedFiles(): Observable<readonly PickedFile[]> {
    return pluginEvents<SharedFiles>((listener) => Attachment.addListener('SharedFile', listener)).pipe(
      map(({ files }) => files),
    );
  }
}

function at(path: string): { readonly path: string; readonly directory: Directory } {
  return { path, directory: Directory.Documents };
}
