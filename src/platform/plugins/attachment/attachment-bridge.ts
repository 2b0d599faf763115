import { Injectable } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { AttachmentPlugin, SharedFile } from './attachment.plugin';

const Attachment = registerPlugin<AttachmentPlugin>('Attachment', {
  web: async () => new (await import('./attachment-plugin-web')).AttachmentPluginWeb(),
});

/** Hands files to the phone. */
@Injectable({ providedIn: 'root' })
export class AttachmentBridge {
  sendFile(file: SharedFile): Promise<void> {
    return Attachment.sendFile(file);
  }
}
