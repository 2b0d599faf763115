import { DOCUMENT, inject, Injectable } from '@angular/core';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { isValidDate } from '../../core/dates/date-tests';
import { SyncContext } from '../../core/entities/sync-context';
import { noop } from '../../core/utility/functions/functions';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import { DatabaseWorkerClient } from '../database-worker-client';
import { LogFolder } from './log-folder';
import {
  convertLogFileNameToDate,
  describeError,
  firstDayKept,
  formatMessage,
  getLogFileName,
  isOutdated,
} from './log-lines';
import { NativeLogSource } from './native-log-source';

const flushInterval = 1500;
const errorTable = 'messages';

/** The application's diary: one file a day, of which the last days are kept. Logging never fails or waits. */
@Injectable({ providedIn: 'root' })
export class FileLogService {
  private readonly folder = inject(LogFolder);
  private readonly database = inject(DatabaseWorkerClient);
  private readonly inTurn = oneAfterAnother();
  private buffer: string[] = [];

  constructor() {
    void this.inTurn(() => this.prepare()).then(() => {
      void this.flush();
      setInterval(() => void this.flush(), flushInterval);
    });
    this.followVisibility(inject(DOCUMENT));
    inject(NativeLogSource, { optional: true })
      ?.getLogMessageStream()
      .subscribe(({ message, timestamp }) =>
        this.writeLogMessage(message, new Date(timestamp ?? Date.now())),
      );
  }

  writeLogMessage(text: string, date = new Date()): void {
    this.buffer.push(formatMessage(text, isValidDate(date) ? date : new Date()));
  }

  /** Also stores the error in the database. May be handed on alone, as a callback. */
  readonly writeLogError = (error: unknown, context?: string): void => {
    const text = context ? `${context} | ${describeError(error)}` : describeError(error);
    this.writeLogMessage(text);
    const modified = new Date();
    const id = toLocalIsoSeconds(modified);
    const row = { id, data: JSON.stringify({ [id]: text }), modified };
    // The line above is written whatever happens to the row: the database itself may be what has failed.
    this.database.call(({ database }) => database.upsert(errorTable, [row], SyncContext.Default)).catch(noop);
  };

  async getLogFileDays(): Promise<Date[]> {
    return (await this.readFileNames()).map(convertLogFileNameToDate).filter((day) => day !== null);
  }

  /** The empty text for a day without a file. */
  async readLogFileForDay(day: Date): Promise<string> {
    await this.flush();
    return this.folder.read(getLogFileName(day)).catch(() => '');
  }

  /** Done when all lines so far are in the file: nothing else keeps them when the application is closed. */
  flush(): Promise<void> {
    const lines = this.buffer;
    this.buffer = [];
    const fileName = getLogFileName(new Date());
    return this.inTurn(async () => {
      if (lines.length) await this.folder.append(fileName, `\n${lines.join('\n')}`);
    }).catch(reportToConsole);
  }

  private async prepare(): Promise<void> {
    await this.folder.create().catch(reportToConsole);
    const now = new Date();
    const outdated = (await this.readFileNames()).filter((fileName) => isOutdated(fileName, now));
    if (!outdated.length) return;
    // What cannot be deleted now goes at a later start.
    this.database.call(({ database }) => database.removeBelow(errorTable, firstDayKept(now))).catch(noop);
    await Promise.allSettled(outdated.map((fileName) => this.folder.delete(fileName)));
  }

  private readFileNames(): Promise<string[]> {
    return this.folder.list().catch(() => []);
  }

  private followVisibility(document: Document): void {
    document.addEventListener('visibilitychange', () =>
      this.writeLogMessage(`app changed to ${document.visibilityState}`),
    );
  }
}

/** The log cannot write that it cannot write. */
function reportToConsole(error: unknown): void {
  // eslint-disable-next-line no-console
  console.error(error);
}
