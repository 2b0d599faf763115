import { inject, Injectable } from '@angular/core';
import { SyncContext } from '../../core/entities/sync-context';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import { DatabaseWorkerClient } from '../../storage/database-worker-client';
import { FileLogService } from '../../storage/log/file-log.service';
import type { WriteRow } from '../../storage/storage-records';
import { requestsLog } from './machine/requests-log';
import type { QueueEntry } from './request-queue-item';

const table = 'requests';

/**
 * Keeps the waiting requests on the device, so that they outlast a restart. It calls the database itself: what
 * could not be written must be known here, and is written the next time.
 */
@Injectable({ providedIn: 'root' })
export class RequestTable {
  private readonly worker = inject(DatabaseWorkerClient);
  private readonly logFile = inject(FileLogService);
  private readonly inTurn = oneAfterAnother();

  /** The entries as the table holds them. */
  private stored: readonly QueueEntry[] = [];

  async load(): Promise<readonly QueueEntry[]> {
    const rows = await this.worker.call(({ database }) => database.select(table, SyncContext.Default));
    this.stored = rows as unknown as QueueEntry[];
    return this.stored;
  }

  /** Brings the table in line with the queue, after all changes asked for before; done when it is. */
  save(entries: readonly QueueEntry[]): Promise<void> {
    return this.inTurn(async () => {
      try {
        await this.write(entries.filter((entry) => !this.stored.includes(entry)));
        await this.remove(this.stored.filter((entry) => !isAmong(entries, entry)));
      } catch (error) {
        this.logFile.writeLogError(error, 'ProceedQueue: persisting requests failed');
      }
    });
  }

  private async write(entries: readonly QueueEntry[]): Promise<void> {
    if (!entries.length) return;
    const rows = entries.map(toRow);
    await this.worker.call(({ database }) => database.upsert(table, rows, SyncContext.Default));
    this.stored = [...this.stored.filter((entry) => !isAmong(entries, entry)), ...entries];
  }

  private async remove(entries: readonly QueueEntry[]): Promise<void> {
    if (!entries.length) return;
    this.logFile.writeLogMessage(`RemoveRequests: Removing the following requests [${requestsLog(entries)}]`);
    const ids = entries.map(({ item }) => item.guid);
    await this.worker.call(({ database }) => database.removeItems(table, ids, SyncContext.Default));
    this.stored = this.stored.filter((entry) => !entries.includes(entry));
  }
}

function toRow(entry: QueueEntry): WriteRow {
  return { id: entry.item.guid, idx: entry.index, data: JSON.stringify(entry), modified: new Date() };
}

function isAmong(entries: readonly QueueEntry[], { item }: QueueEntry): boolean {
  return entries.some((entry) => entry.item.guid === item.guid);
}
