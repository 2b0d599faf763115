import type { PluginListenerHandle } from '@capacitor/core';

/** What the phone does with files beyond keeping them. Paths lie in the documents folder. */
export interface AttachmentPlugin {
  /** Done when the share sheet or the download is. */
  sendFile(file: SharedFile): Promise<void>;
  /** Shows the file in whatever the phone has for its type. */
  openFile(file: { readonly fileUri: string; readonly fileType: string }): Promise<void>;
  renameFile(renaming: FileRenaming): Promise<void>;
  deleteFile(file: FileReference): Promise<void>;
  /** Milliseconds since the epoch, as a text. */
  getModifyDate(file: FileReference): Promise<{ readonly modDate: string }>;
  setModifyDate(file: FileReference & { readonly lastModify: string }): Promise<void>;
  /** Lets the user pick files; fails when the user turns back. */
  getDocument(options: { readonly filterForImages: boolean }): Promise<PickedFiles>;
  /** Other applications hand files to this one. */
  addListener(event: 'SharedFile', listener: (event: SharedFiles) => void): Promise<PluginListenerHandle>;
}

export interface SharedFile {
  readonly fileName: string;
  /** The MIME type. */
  readonly fileType: string;
  readonly base64: string;
}

export interface FileReference {
  /** The native address on a phone; in a browser the path in the documents folder. */
  readonly fileUri: string;
}

export interface FileRenaming extends FileReference {
  readonly oldName: string;
  readonly newName: string;
}

export interface PickedFile {
  readonly name: string;
  /** Milliseconds since the epoch. */
  readonly modDate: number;
  /** The content, as a data URL or as bare base64; the empty text when it could not be read. */
  readonly sharedFile: string;
}

export interface PickedFiles {
  readonly dataCall: readonly PickedFile[];
}

export interface SharedFiles {
  readonly files: readonly PickedFile[];
}
