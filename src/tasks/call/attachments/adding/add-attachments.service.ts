import { inject, Injectable } from '@angular/core';
import { splitFileName } from '../../../../core/utility/files/file-names';
import { getFileExtension } from '../../../../core/utility/files/mime-types';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../../platform/dialogs/toast-notification.service';
import type { PickedFile } from '../../../../platform/plugins/attachment/attachment.plugin';
import { AttachmentService } from '../../../../sync/attachments/attachment.service';
import { CallAttachmentsService } from '../files/call-attachments.service';
import { findDouble, freeCopyName } from '../files/copy-names';
import { BusyIndicator } from './busy-indicator';
import { CameraService, type TakenPhoto } from './camera.service';

type AnswerOnDouble = 'cancel' | 'replace' | 'keep';

const answersOnDouble = [
  { text: 'global_label_button_cancel', role: 'cancel' },
  { text: 'global_label_button_replace', role: 'replace' },
  { text: 'global_label_button_keep', role: 'keep' },
];

/** Picked files this young were made just now, by the camera behind the picker: their names say nothing. */
const justNow = 1000;

/** Brings photos, pictures and documents into the folder of the call. */
@Injectable()
export class AddAttachmentsService {
  private readonly attachments = inject(CallAttachmentsService);
  private readonly files = inject(AttachmentService);
  private readonly camera = inject(CameraService);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly busy = inject(BusyIndicator);

  async addPhoto(from: 'camera' | 'gallery'): Promise<void> {
    if (!this.camera.isAvailable) return this.addFile(true);
    const photo = await this.camera.getPhoto(from);
    if (photo) await this.processPhoto(photo);
  }

  processPhoto({ dataUrl, format }: TakenPhoto): Promise<void> {
    return this.attachments.inTurn(async () => {
      const name = this.getGeneratedFileName(getFileExtension(`image/${format}`) ?? format);
      await this.tryAddingFile(name, dataUrl);
    });
  }

  async addFile(filterForImages: boolean): Promise<void> {
    const picked = await this.files.getDocument(filterForImages);
    const now = Date.now();
    await this.attachments.inTurn(async () => {
      for (const { name, modDate, sharedFile } of picked) {
        const isNew = Math.abs(now - modDate) <= justNow;
        await this.tryAddingFile(isNew ? this.getGeneratedFileName(name) : name, sharedFile);
      }
    });
  }

  /** Files from other applications: only what is stored counts. */
  addSharedAttachment(files: readonly PickedFile[]): Promise<void> {
    return this.attachments.inTurn(async () => {
      let Count = 0;
      for (const { name, sharedFile } of files) if (await this.tryAddingFile(name, sharedFile)) Count++;
      if (Count) await this.toasts.showToast({ key: 'attachment_list_add_notifcation', Count });
    });
  }

  /** Whether the file is in the folder now. The technician may have decided against it. */
  private async tryAddingFile(name: string, content = ''): Promise<boolean> {
    if (!content) {
      await this.tellFailure(name);
      return false;
    }
    const double = findDouble(this.attachments.attachmentsUIList(), name);
    const answer = double ? await this.askUserOnDuplicate(name) : 'keep';
    if (answer === 'cancel') return false;
    // Under the name that is there: the old content is gone only when the new one is written.
    if (double && answer === 'replace') return this.store(double.fullName, name, content);
    return this.store(
      double ? freeCopyName(this.attachments.attachmentsUIList(), name) : name,
      name,
      content,
    );
  }

  private async store(fileName: string, ownName: string, content: string): Promise<boolean> {
    const isStored = await this.files.saveFile(this.attachments.activeCallId(), fileName, content);
    if (isStored) await this.attachments.updateAttachmentsLists(fileName);
    else await this.tellFailure(ownName);
    return isStored;
  }

  private async askUserOnDuplicate(Name: string): Promise<AnswerOnDouble> {
    const question = { key: 'attachment_list_add_duplicate_found', Name };
    const role = await this.busy.hiddenDuring(() =>
      this.alerts.answerTo(question, { buttons: answersOnDouble }),
    );
    return role === 'replace' || role === 'keep' ? role : 'cancel';
  }

  /** "12_1752655322114.jpeg" for a photo of call 12. */
  private getGeneratedFileName(nameOrExtension: string): string {
    const { name, extension } = splitFileName(nameOrExtension);
    const ending = nameOrExtension.includes('.') ? extension : name;
    return `${this.attachments.activeCallId()}_${Date.now()}${ending && `.${ending}`}`;
  }

  /** Below, where the message about the files that were added does not cover it. */
  private tellFailure(Error: string): Promise<void> {
    const text = { key: 'attachment_list_add_error', Error };
    return this.toasts.showToast(text, { color: 'warning', position: 'bottom' });
  }
}
