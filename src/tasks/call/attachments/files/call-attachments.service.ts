import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FileInfo } from '@capacitor/filesystem';
import { isSetDate } from '../../../../core/dates/date-tests';
import type { Attachments, Task } from '../../../../core/entities/entity-types';
import { isPlainFileName } from '../../../../core/utility/files/file-names';
import { oneAfterAnother } from '../../../../core/utility/functions/one-after-another';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../../platform/dialogs/toast-notification.service';
import { FileLogService } from '../../../../storage/log/file-log.service';
import { AttachmentService, type FileToUpload } from '../../../../sync/attachments/attachment.service';
import { anyMimeType } from '../../../../sync/attachments/usual-extension';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import type { ReceivedRecord } from '../../../../sync/messages/message-values';
import type { QueuedFile } from '../../../../sync/queue/request-queue-item';
import {
  type AttachmentListItem,
  createLocalAttachmentItem,
  createServerAttachmentItem,
} from './attachment-list-item';
import { compareAttachments, isToUpload } from './compare-attachments';
import { PhotoPreviews } from './photo-previews';

/** The files of one call, here and on the server, and their way between the two. Each screen has its own. */
@Injectable()
export class CallAttachmentsService {
  private readonly files = inject(AttachmentService);
  private readonly entityData = inject(EntityDataService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);
  private readonly previews = inject(PhotoPreviews);

  private parentGuid = '';
  private call: Task | null = null;

  /** The folder's number, 0 without a call. */
  readonly activeCallId = signal(0);
  private readonly attachmentsLocalList = signal<readonly AttachmentListItem[]>([]);
  private readonly attachmentsServerList = signal<readonly AttachmentListItem[]>([]);

  readonly attachmentsUIList = computed(() => {
    const callNr = this.activeCallId();
    const local = this.attachmentsLocalList().map((item) => ({
      ...item,
      isWaiting: this.files.isWaiting(callNr, item.fullName, item.ownTime!),
    }));
    return compareAttachments(local, this.attachmentsServerList());
  });
  readonly allUploaded = computed(() => !this.attachmentsUIList().some(isToUpload));

  /** Whatever opens the folder, changes it or sends all of it: nothing that is on its way into it is left behind. */
  readonly inTurn = oneAfterAnother();

  constructor() {
    this.files.arrivals.pipe(takeUntilDestroyed()).subscribe((file) => this.markSent(file));
  }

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

  /** @param written a file that is new, whatever its time says */
  async updateAttachmentsLists(written?: string): Promise<void> {
    const callNr = this.activeCallId();
    this.findCall();
    if (written !== undefined) this.previews.forget(written);
    try {
      const { files } = await this.files.readDir(callNr);
      const ownFiles = files.filter(({ type }) => type !== 'directory');
      const items = await Promise.all(ownFiles.map((file) => this.getAttachmentFromLocalFile(callNr, file)));
      if (callNr !== this.activeCallId()) return;
      this.attachmentsLocalList.set(items);
      this.previews.follow(callNr, ownFiles);
    } catch (error) {
      this.logFile.writeLogError(error, 'the files of the call could not be listed');
    }
  }

  setAttachmentServerList(rows: readonly Attachments[]): void {
    this.attachmentsServerList.set(rows.map(createServerAttachmentItem));
  }

  /** Also what was added meanwhile on another screen of the call. */
  uploadAllFiles(): Promise<void> {
    return this.inTurn(async () => {
      await this.updateAttachmentsLists();
      await this.sendAttachmentData(this.attachmentsUIList().filter(isToUpload));
    });
  }

  /** Nothing when an earlier tap has sent it. */
  async uploadFile(name: string): Promise<void> {
    const waiting = this.attachmentsUIList().filter(isToUpload);
    await this.sendAttachmentData(waiting.filter(({ fullName }) => fullName === name));
  }

  /** Done when all of them wait in the queue. */
  private async sendAttachmentData(items: readonly AttachmentListItem[]): Promise<void> {
    const call = this.findCall();
    if (call && items.length) await this.files.uploadFiles(call, items.map(toUpload));
  }

  /** As it was known last, once the office has taken it away: its files are deleted soon, and are wanted all the same. */
  private findCall(): Task | null {
    const callNr = this.activeCallId();
    return (this.call = [this.getActiveTask(), this.call].find((call) => call?.Nr === callNr) ?? null);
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

  /** The record of a customer's call is loaded anew after each start. */
  private findCallNr(): number {
    const { parentGuid } = this;
    return Number(this.entityData.getMeantId({ parentGuid }, 'Task') ?? this.getActiveTask()?.Nr ?? 0);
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
    { name, size }: FileInfo,
  ): Promise<AttachmentListItem> {
    const { modDate, own, isSent } = await this.files.getModificationDate(callNr, name);
    return { ...createLocalAttachmentItem(name, Number(modDate), size, callNr), ownTime: own, isSent };
  }

  private markSent({ path, time }: QueuedFile): void {
    const isIt = ({ fullName, ownTime }: AttachmentListItem) =>
      ownTime === time && path === this.files.getPath(this.activeCallId(), fullName);
    this.attachmentsLocalList.update((items) =>
      items.map((item) => (isIt(item) ? { ...item, isSent: true } : item)),
    );
  }
}

function toUpload({ fullName, mimeType, fileSize = 0, ownTime = '' }: AttachmentListItem): FileToUpload {
  return { name: fullName, mimeType: mimeType ?? anyMimeType, size: fileSize, time: ownTime };
}
