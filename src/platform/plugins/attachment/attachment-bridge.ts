import { Injectable } from '@angular/core';
import { Attachment, type SharedFile } from './attachment.plugin';

/** Hands files to the phone. */
@Injectable({ providedIn: 'root' })
export class AttachmentBridge {
  sendFile(file: SharedFile): Promise<void> {
    return Attachment.sendFile(file);
  }
}
