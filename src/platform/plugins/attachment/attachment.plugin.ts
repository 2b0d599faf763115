export interface AttachmentPlugin {
  /** Done when the share sheet or the download is. */
  sendFile(file: SharedFile): Promise<void>;
}

export interface SharedFile {
  readonly fileName: string;
  /** The MIME type. */
  readonly fileType: string;
  readonly base64: string;
}
