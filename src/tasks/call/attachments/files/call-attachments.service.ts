import { computed, inject, Injectable, signal } from '@angular/core';
import type { FileInfo } from '@capacitor/filesystem';
import { Store } from '@ngxs/store';
import { isSetDate } from '../../../../core/dates/date-tests';
import type { Attachments, Task } from '../../../../core/entities/entity-types';
import { blobToDataUrl, splitDataUrl } from '../../../../core/utility/files/data-url';
import { isPlainFileName } from '../../../../core/utility/files/file-names';
import { oneAfterAnother } from '../../../../core/utility/functions/one-after-another';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../../platform/dialogs/toast-notification.service';
import { selectContextEntityChain } from '../../../../state/oxel/context-entity-chain';
import { FileLogService } from '../../../../storage/log/file-log.service';
import { AttachmentService } from '../../../../sync/attachments/attachment.service';
import { anyMimeType } from '../../../../sync/attachments/usual-extension';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import type { ReceivedRecord, SentRecord } from '../../../../sync/messages/message-values';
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

  private parentGuid = '';
  /** What was read of each file, with the state in which it was then. */
  private readonly contents = new Map<
    string,
    { readonly state: string; readonly item: AttachmentListItem }
  >();

  /** The folder's number, 0 without a call. */
  readonly activeCallId = signal(0);
  private readonly attachmentsLocalList = signal<readonly AttachmentListItem[]>([]);
  private readonly attachmentsServerList = signal<readonly AttachmentListItem[]>([]);

  readonly attachmentsUIList = computed(() =>
    compareAttachments(this.attachmentsLocalList(), this.attachmentsServerList()),
  );
  readonly allUploaded = computed(() => !this.attachmentsUIList().some(isToUpload));

  /** Whatever opens the folder, changes it or sends all of it: nothing that is on its way into it is left behind. */
  readonly inTurn = oneAfterAnother();

  initializeTaskFileDirectory(parentGuid: string): Promise<void> {
    return this.inTurn(async () => {
      this.parentGuid = parentGuid;
      const callNr = this.findCallNr();
      if (callNr !== this.activeCallId()) this.attachmentsLocalList.set([]);
      this.activeCallId.set(callNr);
      // Where the phone refuses a folder, the office's files are listed all the same.
      await this.files
        .createDir(callNr)
        .catch((error: unknown) => this.logFile.writeLogError(error, 'no folder for the files of the call'));
      await this.updateAttachmentsLists();
    });
  }

  /**
   * A file that can't be read is left out: the others are to be sent.
   *
   * @param written a file that is new, whatever its time says
   */
  async updateAttachmentsLists(written?: string): Promise<void> {
    const callNr = this.activeCallId();
    if (written !== undefined) this.contents.delete(written);
    try {
      const { files } = await this.files.readDir(callNr);
      const ownFiles = files.filter(({ type }) => type !== 'directory');
      const items = await Promise.all(ownFiles.map((file) => this.getAttachmentFromLocalFile(callNr, file)));
      if (callNr === this.activeCallId())
        this.attachmentsLocalList.set(items.filter((item) => item !== null));
    } catch (error) {
      this.logFile.writeLogError(error, 'the files of the call could not be listed');
    }
  }

  /** Shows a file without reading the folder again, which takes long with many photos in it. */
  listWritten(fileName: string, content: string): void {
    const { base64 } = splitDataUrl(content);
    const item = createLocalAttachmentItem(fileName, Date.now(), base64, this.activeCallId());
    this.contents.delete(fileName);
    this.attachmentsLocalList.update((items) => [
      ...items.filter(({ fullName }) => fullName !== fileName),
      item,
    ]);
  }

  setAttachmentServerList(rows: readonly Attachments[]): void {
    this.attachmentsServerList.set(rows.map(createServerAttachmentItem));
  }

  /** Also what was added meanwhile on another screen of the call. */
  uploadAllFiles(): Promise<void> {
    return this.inTurn(async () => {
      await this.updateAttachmentsLists();
      const isSent = await this.sendAttachmentData(...this.attachmentsUIList().filter(isToUpload));
      if (isSent) void this.toasts.showToast('attachment_list_upload_completed_all');
    });
  }

  /** Nothing when an earlier tap has sent it. */
  async uploadFile(name: string): Promise<void> {
    const waiting = this.attachmentsUIList().filter(isToUpload);
    await this.sendAttachmentData(...waiting.filter(({ fullName }) => fullName === name));
  }

  /** Done when all of them wait in the queue; false when there is nothing to send or no call to send it for. */
  private async sendAttachmentData(...items: AttachmentListItem[]): Promise<boolean> {
    const task = this.getActiveTask();
    if (!task || !items.length) return false;
    // At once: a second tap must not send them twice.
    this.markSent(items, true);
    const isStored = await this.files.upload(task, ...items.map(toAttachment)).catch((error: unknown) => {
      this.markSent(items, false);
      throw error;
    });
    // On a full phone the requests end with the application: its next start offers the files again.
    if (isStored)
      await Promise.all(items.map(({ fullName }) => this.files.rememberSent(this.activeCallId(), fullName)));
    // The folder may have been read meanwhile.
    this.markSent(items, true);
    for (const { fullName: FileName } of items)
      void this.toasts.showToast({ key: 'attachment_list_upload_completed_single', FileName });
    return true;
  }

  /** Whether the server's file is on the device now. */
  async downloadFile({ fullName }: AttachmentListItem): Promise<boolean> {
    const callNr = this.activeCallId();
    const data = isPlainFileName(fullName) && (await this.getAttachmentData(fullName))?.Data;
    // A record without content would empty the copy that is here.
    const isHere = !!data && (await this.inTurn(() => this.keepCopy(callNr, fullName, data)));
    if (isHere)
      void this.toasts.showToast({ key: 'attachment_list_download_completed_single', FileName: fullName });
    else await this.alerts.alert('attachment_list_download_error_message', 'global_title_warning');
    return isHere;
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

  /** Writes the server's file over the old copy. */
  private async keepCopy(callNr: number, fullName: string, data: string): Promise<boolean> {
    if (!(await this.files.saveFile(callNr, fullName, data))) return false;
    const time = this.attachmentsServerList().find((row) => row.fullName === fullName)?.ModifiedAt;
    if (isSetDate(time)) await this.files.setModificationDate(time, callNr, fullName);
    else await this.files.rememberSent(callNr, fullName);
    await this.updateAttachmentsLists(fullName);
    return true;
  }

  private async getAttachmentFromLocalFile(
    callNr: number,
    file: FileInfo,
  ): Promise<AttachmentListItem | null> {
    try {
      const item = await this.readItem(callNr, file);
      const { modDate, isSent } = await this.files.getModificationDate(callNr, file.name);
      return { ...item, ModifiedAt: new Date(Number(modDate)), isSent };
    } catch (error) {
      this.logFile.writeLogError(error, `a file of call ${callNr} could not be read`);
      return null;
    }
  }

  /** Photos are large: each is read once, until it changes. */
  private async readItem(callNr: number, { name, mtime, size }: FileInfo): Promise<AttachmentListItem> {
    const state = [callNr, mtime, size].join();
    const known = this.contents.get(name);
    if (known?.state === state) return known.item;
    const { data } = await this.files.readFile(callNr, name);
    const content = typeof data === 'string' ? data : await blobToDataUrl(data);
    const item = createLocalAttachmentItem(name, 0, content, callNr);
    this.contents.set(name, { state, item });
    return item;
  }

  private markSent(sent: readonly AttachmentListItem[], isSent: boolean): void {
    const names = new Set(sent.map(({ fullName }) => fullName));
    this.attachmentsLocalList.update((items) =>
      items.map((item) => (names.has(item.fullName) ? { ...item, isSent } : item)),
    );
  }
}

function toAttachment({ fullName, base64, mimeType }: AttachmentListItem): SentRecord<'Attachment'> {
  return { Name: fullName, Data: base64, ContentType: mimeType ?? anyMimeType };
}
