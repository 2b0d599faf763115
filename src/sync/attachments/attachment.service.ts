import { inject, Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { FileInfo } from '@capacitor/filesystem';
import { Store } from '@ngxs/store';
import { distinctUntilChanged, filter, map, type Subscription, switchMap } from 'rxjs';
import type { Task } from '../../core/entities/entity-types';
import { isPlainFileName, joinFileName, toPlainFileName } from '../../core/utility/files/file-names';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import type { PickedFile } from '../../platform/plugins/attachment/attachment.plugin';
import { selectEntityIds } from '../../state/entities/entities.selectors';
import { isProcessInstance } from '../../state/oxel/instances';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { AddAttachmentRequest, fieldIn } from '../messages/documents/add-attachment';
import { GetAttachmentRequest, type GetAttachmentResponse } from '../messages/documents/get-attachment';
import type { SentRecord } from '../messages/message-values';
import { isFile } from '../queue/machine/request-rules';
import type { RequestQueueItem } from '../queue/request-queue-item';
import { RequestService } from '../queue/request.service';
import { CopyTimesService } from './copy-times';

/** What a file of a call is called and holds. */
export interface CallFile {
  /** Without the extension. */
  readonly Name: string;
  readonly fileExt: string;
  readonly mimeType?: string | null;
  /** As it is stored. */
  fullName: string;
}

export interface FileToShare {
  readonly name: string;
  readonly base64: string;
  readonly mimeType: string;
}

export interface FileDate {
  /** Milliseconds since the epoch. */
  readonly modDate: string;
  /** The file is as it went to the server or came from there. The office may have withdrawn it since. */
  readonly isSent: boolean;
}

type CallNumbers = Pick<Task, 'Nr' | 'Id'>;

const home = '.mobile-oxel/';

/**
 * Keeps the files of calls, each call's in a folder that bears its number, and carries them to and from the server.
 * Names come from servers, other applications and people: only a plain one becomes part of a path.
 */
@Injectable({ providedIn: 'root' })
export class AttachmentService {
  private readonly plugin = inject(AttachmentBridge);
  private readonly copyTimes = inject(CopyTimesService);
  private readonly request = inject(RequestService);
  private readonly store = inject(Store);
  private readonly logFile = inject(FileLogService);

  /** Deletes the files of every call that is no longer on the device. */
  observeFileDirectory(): void {
    this.store
      .select(selectEntityIds('Task'))
      .pipe(
        map((ids) => ids.map(String)),
        distinctUntilChanged((one, other) => one.join() === other.join()),
        // At the logout and before the records are loaded there are none.
        filter((ids) => ids.length > 0),
        switchMap((ids) => this.attempt('Unable to clean up', this.cleanupUnknownTasks(ids))),
      )
      .subscribe();
  }

  async cleanupUnknownTasks(taskIds: readonly string[]): Promise<void> {
    await this.createDir();
    const { files } = await this.readDir();
    const kept = new Set([...taskIds, ...this.recordsOfProcesses()]);
    const unknown = files.map(({ name }) => name).filter((name) => !kept.has(name));
    await Promise.all(unknown.map((name) => this.attempt('Unable to remove folder', this.removeDir(name))));
  }

  /** Fails for a part that is no plain name: it could lead out of the folder. */
  getPath(...parts: readonly (string | number | undefined)[]): string {
    const names = parts.filter((part) => part !== undefined).map(String);
    if (!names.every(isPlainFileName)) throw new Error('no plain file name');
    return home + names.join('/');
  }

  async getUri(callNr: number, fileName?: string): Promise<{ readonly uri: string }> {
    return this.plugin.getUri(this.getPath(callNr, fileName));
  }

  /** How the phone's own functions want a file named. */
  async getCorrectUriForPlatform(callNr: number, fileName?: string): Promise<string> {
    if (Capacitor.getPlatform() === 'web') return this.getPath(callNr, fileName);
    return (await this.getUri(callNr, fileName)).uri;
  }

  /** One that is there already is fine. */
  async createDir(callNr?: number): Promise<void> {
    await this.plugin.createDir(this.getPath(callNr));
  }

  async readDir(callNr?: number): Promise<{ readonly files: readonly FileInfo[] }> {
    return this.plugin.readDir(this.getPath(callNr));
  }

  async removeDir(folder: string): Promise<void> {
    const path = this.getPath(folder);
    await this.plugin.removeDir(path);
    await this.copyTimes.forgetIn(path);
  }

  /** The content is base64 on a phone and may be a blob in a browser. */
  async readFile(callNr: number, fileName: string): Promise<{ readonly data: string | Blob }> {
    return this.plugin.readFile(this.getPath(callNr, fileName));
  }

  /**
   * Whether the file is stored now.
   *
   * @param data base64 or a data URL
   */
  saveFile(callNr: number, fileName: string, data: string): Promise<boolean> {
    const write = async () => this.plugin.saveFile(this.getPath(callNr, fileName), data);
    return this.attempt('Unable to write file', write());
  }

  deleteFile(callNr: number, fileName: string): Promise<boolean> {
    const deletion = async () =>
      this.plugin.deleteFile({ fileUri: await this.getCorrectUriForPlatform(callNr, fileName) });
    return this.attempt('Unable to Delete File', deletion());
  }

  openFile(
    callNr: number,
    { fullName, mimeType }: Pick<CallFile, 'fullName' | 'mimeType'>,
  ): Promise<boolean> {
    const opening = async () =>
      this.plugin.openFile({
        fileUri: await this.getCorrectUriForPlatform(callNr, fullName),
        fileType: mimeType ?? '',
      });
    return this.attempt('Unable to get Uri from file', opening());
  }

  /** Gives the file its item's present name, and the extension that belongs to its type. */
  renameFile(callNr: number, item: CallFile, oldBaseName: string): Promise<boolean> {
    return this.attempt('Unable to rename file', this.rename(callNr, item, oldBaseName));
  }

  /** Of a copy of the server's file the server's time, of any other file its own. */
  async getModificationDate(callNr: number, fileName: string): Promise<FileDate> {
    const own = await this.getOwnTime(callNr, fileName);
    const copy = await this.copyTimes.find(this.getPath(callNr, fileName), own);
    return { modDate: copy?.server ?? own, isSent: copy !== undefined };
  }

  /** Makes the file as old as the server's that it is a copy of; once it is written again it has its own time. */
  async setModificationDate(date: Date | number, callNr: number, fileName: string): Promise<void> {
    const own = await this.getOwnTime(callNr, fileName);
    await this.copyTimes.remember(this.getPath(callNr, fileName), { own, server: String(Number(date)) });
  }

  /** The file goes to the server as it is now: until it changes, there is nothing more to send. */
  async rememberSent(callNr: number, fileName: string): Promise<void> {
    const own = await this.getOwnTime(callNr, fileName);
    await this.copyTimes.remember(this.getPath(callNr, fileName), { own, server: own });
  }

  /** The request is gone without being done: its file counts as unsent again. */
  async forgetSent({ body }: RequestQueueItem): Promise<void> {
    const forgetting = async () =>
      this.copyTimes.forget(this.getPath(fieldIn(body, 'QVID'), fieldIn(body, 'Name')));
    await this.attempt('Unable to offer the file again', forgetting());
  }

  /** For whoever deletes the waiting requests: their files stay on the device. */
  async forgetWaiting(): Promise<void> {
    const waiting = this.request.getRequests().map(({ item }) => item);
    await Promise.all(waiting.filter(isFile).map((item) => this.forgetSent(item)));
  }

  shareFile({ name, base64, mimeType }: FileToShare): Promise<void> {
    return this.plugin.sendFile({ fileName: name, fileType: mimeType, base64 });
  }

  /** The files that the user picks; none when the user turns back. */
  async getDocument(filterForImages: boolean): Promise<readonly PickedFile[]> {
    try {
      return withPlainNames(await this.plugin.getDocument(filterForImages));
    } catch (error) {
      this.logFile.writeLogMessage(`no file was picked: ${error}`);
      return [];
    }
  }

  /** Hears of files that other applications hand to this one, until it unsubscribes. */
  addListenerForSharing(callback: (files: readonly PickedFile[]) => void): Subscription {
    return this.plugin.sharedFiles().subscribe({
      next: (files) => callback(withPlainNames(files)),
      error: (error: unknown) => this.logFile.writeLogError(error, 'files can not be shared'),
    });
  }

  /** Done when all the files wait for their turn to be sent; false when they don't outlast the application. */
  upload({ Nr, Id }: CallNumbers, ...attachments: SentRecord<'Attachment'>[]): Promise<boolean> {
    const call = { QVID: Nr, ExtID: Id, ExtendedResponse: true };
    return this.request.addRequests(
      attachments.map((attachment) => ({
        request: new AddAttachmentRequest({ ...call, Attachments: [attachment] }),
      })),
    );
  }

  /** The server's answer; null when none came. */
  async download({ Nr, Id }: CallNumbers, fileName: string): Promise<GetAttachmentResponse | null> {
    const request = new GetAttachmentRequest({ QVID: Nr, ExtID: Id, Filename: fileName });
    return (await this.request.executeRequest(request)).response ?? null;
  }

  /** The call of a customer is worked on without being one of the day: it need not be stored. */
  private recordsOfProcesses(): string[] {
    const processes = Object.values(this.store.selectSnapshot(selectInstances)).filter(isProcessInstance);
    return processes.flatMap(({ entityId }) => (entityId == null ? [] : [String(entityId)]));
  }

  private async rename(callNr: number, item: CallFile, oldBaseName: string): Promise<void> {
    const { usualExtension } = await import('./usual-extension');
    const baseName = toPlainFileName(item.Name);
    const oldName = joinFileName(oldBaseName, item.fileExt);
    if (!baseName || !isPlainFileName(oldName)) throw new Error('no plain file name');
    const newName = joinFileName(baseName, usualExtension(item));
    await this.plugin.renameFile({ fileUri: await this.getCorrectUriForPlatform(callNr), oldName, newName });
    item.fullName = newName;
  }

  private async getOwnTime(callNr: number, fileName: string): Promise<string> {
    const fileUri = await this.getCorrectUriForPlatform(callNr, fileName);
    return (await this.plugin.getModifyDate({ fileUri })).modDate;
  }

  /** Whether it was done; what went wrong stands in the log. */
  private async attempt(failure: string, action: Promise<void>): Promise<boolean> {
    try {
      await action;
      return true;
    } catch (error) {
      this.logFile.writeLogError(error, failure);
      return false;
    }
  }
}

/** Some applications give no name, or none for a file. Then it is empty: saving refuses it, and the technician is told. */
function withPlainNames(files: readonly PickedFile[]): readonly PickedFile[] {
  return files.map((file) => ({ ...file, name: toPlainFileName(file.name ?? '') ?? '' }));
}
