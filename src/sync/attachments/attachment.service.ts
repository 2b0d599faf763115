import { computed, inject, Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { FileInfo } from '@capacitor/filesystem';
import { Store } from '@ngxs/store';
import {
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  Subject,
  type Subscription,
  switchMap,
} from 'rxjs';
import type { Task } from '../../core/entities/entity-types';
import { isPlainFileName, joinFileName, toPlainFileName } from '../../core/utility/files/file-names';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import type { PickedFile } from '../../platform/plugins/attachment/attachment.plugin';
import { selectOwner } from '../../state/app/app.selectors';
import { selectEntityIds } from '../../state/entities/entities.selectors';
import { processesIn } from '../../state/oxel/instances';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../authentication/login-subject';
import { AddAttachmentRequest } from '../messages/documents/add-attachment';
import { GetAttachmentRequest, type GetAttachmentResponse } from '../messages/documents/get-attachment';
import type { SentRecord } from '../messages/message-values';
import type { QueuedFile } from '../queue/request-queue-item';
import { RequestService } from '../queue/request.service';
import { CopyTimesService } from './copy-times';

/** Holds a folder for each technician at his server. */
const homeOfAll = '.mobile-oxel';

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

/** A file in the folder of its call. */
export interface FileToUpload {
  readonly name: string;
  readonly mimeType: string;
  /** Bytes. */
  readonly size: number;
  /** When it was written here. */
  readonly time: string;
}

export interface FileDate {
  /** Milliseconds since the epoch. */
  readonly modDate: string;
  /** When it was written here. */
  readonly own: string;
  /** The file is as it went to the server or came from there. The office may have withdrawn it since. */
  readonly isSent: boolean;
}

type CallNumbers = Pick<Task, 'Nr' | 'Id'>;

/**
 * Keeps the files of calls, each call's in a folder that bears its number, and carries them to and from the server. They
 * belong to the technician who made them, at the server where he did: another one may have a call of the same number.
 * Names come from servers, other applications and people: only a plain one becomes part of a path.
 */
@Injectable({ providedIn: 'root' })
export class AttachmentService {
  private readonly plugin = inject(AttachmentBridge);
  private readonly copyTimes = inject(CopyTimesService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly request = inject(RequestService);
  private readonly store = inject(Store);
  private readonly logFile = inject(FileLogService);

  private readonly arrivedFiles = new Subject<QueuedFile>();
  /** Files that the server has taken. */
  readonly arrivals = this.arrivedFiles.asObservable();

  private readonly waitingFiles = computed(
    () =>
      new Map(
        this.request.waitingRequests().flatMap(({ item: { file } }) => (file ? [[file.path, file]] : [])),
      ),
  );

  /** Deletes the files of every call that is no longer on the device. */
  observeFileDirectory(): void {
    const ids = this.store.select(selectEntityIds('Task')).pipe(
      map((ids) => ids.map(String)),
      distinctUntilChanged((one, other) => one.join() === other.join()),
      // Before the records are loaded there are none.
      filter((ids) => ids.length > 0),
    );
    // What is left at the logout waits for the technician, whatever records remain.
    combineLatest([ids, this.loginSubject])
      .pipe(
        filter(([, isLoggedIn]) => isLoggedIn),
        switchMap(([ids]) => this.attempt('Unable to clean up', this.cleanupUnknownTasks(ids))),
      )
      .subscribe();
  }

  async cleanupUnknownTasks(taskIds: readonly string[]): Promise<void> {
    await this.open();
    const waiting = [...this.waitingFiles().keys()].map((path) => path.slice(this.home.length).split('/')[0]);
    const kept = new Set([...taskIds, ...this.recordsOfProcesses(), ...waiting]);
    const unknown = (await this.getFolders()).filter((name) => !kept.has(name));
    await Promise.all(unknown.map((name) => this.attempt('Unable to remove folder', this.removeDir(name))));
  }

  /** For the logout: what the server has goes from the device, and what it lacks waits for the technician. */
  async leaveFiles(): Promise<void> {
    await this.attempt('Unable to delete the files of calls', this.deleteSentFiles());
  }

  /** Whether anybody who has worked here has files that his server lacks and that are not on their way to it. */
  async hasLeftFiles(): Promise<boolean> {
    await this.open();
    const { files: homes } = await this.plugin.readDir(homeOfAll);
    const others = homes.map(({ name }) => `${homeOfAll}/${name}`).filter((path) => `${path}/` !== this.home);
    const left = await Promise.all([
      ...others.map(async (path) => (await this.plugin.readDir(path)).files.length > 0),
      ...(await this.getFolders()).map(async (folder) => {
        const files = await this.getUnsentFiles(Number(folder));
        return files.some(({ name, own }) => !this.isWaiting(Number(folder), name, own));
      }),
    ]);
    return left.includes(true);
  }

  /** Whoever has left them: the device gets another server. */
  async deleteAllFiles(): Promise<void> {
    await this.createDir();
    await this.attempt('Unable to delete the files of calls', this.plugin.removeDir(homeOfAll));
    await this.copyTimes.forgetAll();
  }

  /** Fails for a part that is no plain name: it could lead out of the folder. */
  getPath(...parts: readonly (string | number | undefined)[]): string {
    const names = parts.filter((part) => part !== undefined).map(String);
    if (!names.every(isPlainFileName)) throw new Error('no plain file name');
    return this.home + names.join('/');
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

  /** The content as base64. */
  async readFile(callNr: number, fileName: string): Promise<{ readonly data: string }> {
    return this.plugin.readFile(this.getPath(callNr, fileName));
  }

  async readBlob(callNr: number, fileName: string): Promise<Blob> {
    return this.plugin.readBlob(this.getPath(callNr, fileName));
  }

  /**
   * Whether the file is stored now.
   *
   * @param data base64 or a data URL
   */
  saveFile(callNr: number, fileName: string, data: string): Promise<boolean> {
    const write = async () => {
      const path = this.getPath(callNr, fileName);
      await this.plugin.saveFile(path, data);
      // However soon it replaces one that was sent.
      await this.copyTimes.forget(path);
    };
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
    return { modDate: copy?.server ?? own, own, isSent: copy !== undefined };
  }

  /** Whether the call has files of which the server hasn't been told. */
  async hasUnsentFiles(callNr: number): Promise<boolean> {
    return (await this.getUnsentFiles(callNr)).length > 0;
  }

  /** Makes the file as old as the server's that it is a copy of; once it is written again it has its own time. */
  async setModificationDate(date: Date | number, callNr: number, fileName: string): Promise<void> {
    const own = await this.getOwnTime(callNr, fileName);
    await this.copyTimes.remember(this.getPath(callNr, fileName), { own, server: String(Number(date)) });
  }

  /** The server has the file as it is now: until it changes, there is nothing to send. */
  async rememberSent(callNr: number, fileName: string): Promise<void> {
    await this.rememberTime(this.getPath(callNr, fileName), await this.getOwnTime(callNr, fileName));
  }

  /** The server has taken a file that it was sent. */
  async noteArrival(file: QueuedFile): Promise<void> {
    this.arrivedFiles.next(file);
    await this.rememberTime(file.path, file.time);
  }

  /** Whether the file is on its way to the server, as it was at the time. Screens hear of each change. */
  isWaiting(callNr: number, fileName: string, time: string): boolean {
    return this.waitingFiles().get(this.getPath(callNr, fileName))?.time === time;
  }

  /** Of all calls. */
  get isAnyWaiting(): boolean {
    return this.waitingFiles().size > 0;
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

  /** For a picture that lies in no folder. */
  async upload(call: CallNumbers, attachment: SentRecord<'Attachment'>): Promise<void> {
    await this.request.addRequests([{ request: requestWith(call, attachment) }]);
  }

  /** Done when all the files wait for their turn to be sent; false when they don't outlast the application. */
  uploadFiles(call: CallNumbers, files: readonly FileToUpload[]): Promise<boolean> {
    return this.request.addRequests(
      files.map(({ name, mimeType, size, time }) => ({
        request: requestWith(call, { Name: name, ContentType: mimeType, Data: '' }),
        file: { path: this.getPath(call.Nr, name), size, time },
      })),
    );
  }

  /** The server's answer; null when none came. */
  async download({ Nr, Id }: CallNumbers, fileName: string): Promise<GetAttachmentResponse | null> {
    const request = new GetAttachmentRequest({ QVID: Nr, ExtID: Id, Filename: fileName });
    return (await this.request.executeRequest(request)).response ?? null;
  }

  private async open(): Promise<void> {
    await Promise.all([this.createDir(), this.request.ready]);
  }

  private get home(): string {
    return `${homeOfAll}/${folderNameOf(this.store.selectSnapshot(selectOwner))}/`;
  }

  private async getUnsentFiles(callNr: number) {
    const { files } = await this.readDir(callNr);
    const dated = files.map(async ({ name }) => ({
      name,
      ...(await this.getModificationDate(callNr, name)),
    }));
    return (await Promise.all(dated)).filter(({ isSent }) => !isSent);
  }

  private async getFolders(): Promise<string[]> {
    return (await this.readDir()).files.map(({ name }) => name);
  }

  private async deleteSentFiles(): Promise<void> {
    const failure = 'Unable to delete the files of a call';
    const folders = await this.getFolders();
    await Promise.all(folders.map((name) => this.attempt(failure, this.deleteSentIn(name))));
    await this.copyTimes.forgetAll();
  }

  /** And the folder when it is empty then. */
  private async deleteSentIn(folder: string): Promise<void> {
    const callNr = Number(folder);
    const { files } = await this.readDir(callNr);
    const deletions = files.map(async ({ name }) => {
      const { isSent } = await this.getModificationDate(callNr, name);
      return isSent && (await this.deleteFile(callNr, name));
    });
    const isEmpty = (await Promise.all(deletions)).every((isDeleted) => isDeleted);
    if (isEmpty) await this.removeDir(folder);
  }

  /** The call of a customer is worked on without being one of the day: it need not be stored. */
  private recordsOfProcesses(): string[] {
    const processes = processesIn(this.store.selectSnapshot(selectInstances));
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

  private rememberTime(path: string, own: string): Promise<void> {
    return this.copyTimes.remember(path, { own, server: own });
  }

  private async getOwnTime(callNr: number, fileName: string): Promise<string> {
    const fileUri = await this.getCorrectUriForPlatform(callNr, fileName);
    return (await this.plugin.getModifyDate({ fileUri })).modDate;
  }

  /** Whether it was done; what went wrong stands in the log. */
  private async attempt(failure: string, action: Promise<unknown>): Promise<boolean> {
    try {
      await action;
      return true;
    } catch (error) {
      this.logFile.writeLogError(error, failure);
      return false;
    }
  }
}

/** Only letters and signs that every phone allows in a name. */
function folderNameOf(owner: string): string {
  return owner.replace(/[^a-z0-9.-]/g, (sign) => `_${sign.charCodeAt(0).toString(16)}_`);
}

function requestWith({ Nr, Id }: CallNumbers, attachment: SentRecord<'Attachment'>): AddAttachmentRequest {
  return new AddAttachmentRequest({
    QVID: Nr,
    ExtID: Id,
    ExtendedResponse: true,
    Attachments: [attachment],
  });
}

/** Some applications give no name, or none for a file. Then it is empty: saving refuses it, and the technician is told. */
function withPlainNames(files: readonly PickedFile[]): readonly PickedFile[] {
  return files.map((file) => ({ ...file, name: toPlainFileName(file.name ?? '') ?? '' }));
}
