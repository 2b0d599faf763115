import { computed, inject, Injectable, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Store } from '@ngxs/store';
import type { Attachments, Task } from '../../../../core/entities/entity-types';
import { blobToDataUrl } from '../../../../core/utility/files/data-url';
import { isPlainFileName } from '../../../../core/utility/files/file-names';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../../platform/dialogs/toast-notification.service';
import { selectContextEntityChain } from '../../../../state/oxel/context-entity-chain';
import { FileLogService } from '../../../../storage/log/file-log.service';
import { AttachmentService } from '../../../../sync/attachments/attachment.service';
import { anyMimeType } from '../../../../sync/attachments/usual-extension';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import type { ReceivedRecord } from '../../../../sync/messages/message-values';
import {
  type AttachmentListItem,
  createLocalAttachmentItem,
  createServerAttachmentItem,
} from './attachment-list-item';
import { compareAttachments, isToUpload } from './compare-attachments';

/** The files of one call, here and on the server, and their way between the two. Each screen has its own. */
@Injectable()
export class CallAttachmentsService {
  private readonly files = inject(AttachmentService);
  private readonly entityData = inject(EntityDataService);
  private readonly store = inject(Store);
  private readonly toasts = inject(ToastNotificationService);
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);

  private readonly isAndroidNative = Capacitor.getPlatform() === 'android';
  private parentGuid = '';

  /** The folder's number, 0 without a call. */
  readonly activeCallId = signal(0);
  private readonly attachmentsLocalList = signal<readonly AttachmentListItem[]>([]);
  private readonly attachmentsServerList = signal<readonly AttachmentListItem[]>([]);

  readonly attachmentsUIList = computed(() =>
    compareAttachments(this.attachmentsLocalList(), this.attachmentsServerList(), this.isAndroidNative),
  );
  readonly allUploaded = computed(() => !this.attachmentsUIList().some(isToUpload));

  async initializeTaskFileDirectory(parentGuid: string): Promise<void> {
    this.parentGuid = parentGuid;
    const callNr = this.findCallNr();
    if (callNr !== this.activeCallId()) this.attachmentsLocalList.set([]);
    this.activeCallId.set(callNr);
    await this.files.createDir(callNr);
    await this.updateAttachmentsLists();
  }

  /** A file that can't be read leaves the list as it was. */
  async updateAttachmentsLists(): Promise<void> {
    const callNr = this.activeCallId();
    try {
      const names = await this.getAttachmentsLocalFiles(callNr);
      const items = await Promise.all(names.map((name) => this.getAttachmentFromLocalFile(callNr, name)));
      if (callNr === this.activeCallId()) this.attachmentsLocalList.set(items);
    } catch (error) {
      this.logFile.writeLogError(error, 'the files of the call could not be read');
    }
  }

  setAttachmentServerList(rows: readonly Attachments[]): void {
    this.attachmentsServerList.set(rows.map(createServerAttachmentItem));
  }

  /** Done when the file waits in the queue. */
  async sendAttachmentData(item: AttachmentListItem): Promise<boolean> {
    const task = this.getActiveTask();
    if (!task) return false;
    // At once: a second tap must not send it twice.
    this.markSent(item, true);
    try {
      await this.files.upload(task, {
        Name: item.fullName,
        Data: item.base64,
        ContentType: item.mimeType ?? anyMimeType,
      });
    } catch (error) {
      this.markSent(item, false);
      throw error;
    }
    await this.files.rememberSent(this.activeCallId(), item.fullName);
    // The folder may have been read meanwhile.
    this.markSent(item, true);
    void this.toasts.showToast({ key: 'attachment_list_upload_completed_single', FileName: item.fullName });
    return true;
  }

  /** Done when all of them wait in the queue. */
  async uploadAllFiles(): Promise<void> {
    const items = this.attachmentsUIList().filter(isToUpload);
    const sent = await Promise.all(items.map((item) => this.sendAttachmentData(item)));
    if (sent.includes(true)) void this.toasts.showToast('attachment_list_upload_completed_all');
  }

  /** Whether the server's file is on the device now. It is written over the old copy. */
  async downloadFile({ fullName }: AttachmentListItem): Promise<boolean> {
    const callNr = this.activeCallId();
    const data = isPlainFileName(fullName) ? (await this.getAttachmentData(fullName))?.Data : undefined;
    if (data === undefined || !(await this.files.saveFile(callNr, fullName, data))) {
      await this.alerts.alert('attachment_list_download_error_message', 'global_title_warning');
      return false;
    }
    const time = this.attachmentsServerList().find((row) => row.fullName === fullName)?.ModifiedAt;
    if (time) await this.files.setModificationDate(time, callNr, fullName);
    await this.updateAttachmentsLists();
    await this.toasts.showToast({ key: 'attachment_list_download_completed_single', FileName: fullName });
    return true;
  }

  getActiveTask(): Task | null {
    return this.entityData.getActive({ parentGuid: this.parentGuid }, 'Task');
  }

  /** By the process: the record of a customer's call is loaded anew after each start. */
  private findCallNr(): number {
    const chain = this.store.selectSnapshot(selectContextEntityChain(this.parentGuid));
    const ofProcess = chain.findLast(({ entityName }) => entityName === 'Task')?.entityId;
    return Number(ofProcess ?? this.getActiveTask()?.Nr ?? 0);
  }

  private async getAttachmentData(fullName: string): Promise<ReceivedRecord<'Attachment'> | null> {
    const task = this.getActiveTask();
    const response = task && (await this.files.download(task, fullName));
    return response?.GetAttachmentResult[0]?.Attachments[0] ?? null;
  }

  private async getAttachmentsLocalFiles(callNr: number): Promise<readonly string[]> {
    const { files } = await this.files.readDir(callNr);
    return files.filter(({ type }) => type !== 'directory').map(({ name }) => name);
  }

  private async getAttachmentFromLocalFile(callNr: number, fileName: string): Promise<AttachmentListItem> {
    const [{ data }, { modDate }, isSent] = await Promise.all([
      this.files.readFile(callNr, fileName),
      this.files.getModificationDate(callNr, fileName),
      this.files.wasSent(callNr, fileName),
    ]);
    const content = typeof data === 'string' ? data : await blobToDataUrl(data);
    return { ...createLocalAttachmentItem(fileName, Number(modDate), content, callNr), isSent };
  }

  private markSent({ fullName }: AttachmentListItem, isSent: boolean): void {
    this.attachmentsLocalList.update((items) =>
      items.map((item) => (item.fullName === fullName ? { ...item, isSent } : item)),
    );
  }
}
