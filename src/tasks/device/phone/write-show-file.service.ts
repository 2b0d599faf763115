import { inject, Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { base64Decode, base64EncodeUtf8 } from '../../../core/utility/files/base64';
import { splitDataUrl } from '../../../core/utility/files/data-url';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { AttachmentBridge } from '../../../platform/plugins/attachment/attachment-bridge';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { FileLogService } from '../../../storage/log/file-log.service';

const pdf = 'application/pdf';

const extensions: Readonly<Record<string, string>> = {
  [pdf]: '.pdf',
  'image/png': '.png',
  'image/jpeg': '.jpg',
};

/** Shows a file that the workflow delivers as a data URL, or lets the technician share it. */
@Injectable({ providedIn: 'root' })
export class WriteShowFileService extends ServiceTaskBase {
  private readonly interpolation = inject(InterpolationService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly attachments = inject(AttachmentBridge);
  private readonly logFile = inject(FileLogService);

  static getFileName(mimeType: string, prefix: string): string {
    return `${prefix}_${Date.now()}${extensions[mimeType] ?? '.txt'}`;
  }

  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const text = configs?.['Data'] as WorkflowText | undefined;
    const data = this.interpolation.getCustomTextValue(text, { parentGuid });
    const { mimeType, base64: content } = splitDataUrl(data);
    const isShown = mimeType === pdf && Capacitor.getPlatform() === 'web' && this.showInWindow(data);
    if (!isShown) {
      const fileName = WriteShowFileService.getFileName(mimeType, this.appSettings.activeResourceId);
      const base64 = !mimeType && isPlainText(content) ? base64EncodeUtf8(content) : content;
      await this.attachments.sendFile({ fileName, fileType: mimeType, base64 });
    }
    this.finishTask(guid);
  }

  /** False where the browser lets no window open: only right after a tap it does. */
  private showInWindow(dataUrl: string): boolean {
    const page = window.open('')?.document;
    if (!page) {
      this.logFile.writeLogMessage('Could not open new browser window!');
      return false;
    }
    const frame = page.createElement('iframe');
    frame.src = dataUrl;
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; border: 0';
    page.body.append(frame);
    return true;
  }
}

/** A workflow may deliver words in place of a file. Blanks between them don't keep them from passing for base64. */
function isPlainText(content: string): boolean {
  return /\S \S/.test(content) || !base64Decode(content);
}
