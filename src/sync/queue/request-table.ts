import { inject, Injectable } from '@angular/core';
import { SyncContext } from '../../core/entities/sync-context';
import { noop } from '../../core/utility/functions/functions';
import { DatabaseWorkerClient } from '../../storage/database-worker-client';
import { JointWrites } from '../../storage/joint-writes';
import { FileLogService } from '../../storage/log/file-log.service';
import { MirroredTable } from '../../storage/mirrored-table';
import type { WriteRow } from '../../storage/storage-records';
import { RecordDrafts } from '../data/record-drafts';
import { requestsLog } from './machine/requests-log';
import { isSynchronisation, type QueueEntry } from './request-queue-item';

const table = 'requests';

/**
 * Keeps the waiting requests on the device, so that they outlast a restart. It calls the database itself: what
 * could not be written must be known here, and is written the next time.
 */
@Injectable({ providedIn: 'root' })
export class RequestTable {
  private readonly worker = inject(DatabaseWorkerClient);
  private readonly drafts = inject(RecordDrafts);
  private readonly logFile = inject(FileLogService);

  private readonly mirror = new MirroredTable<QueueEntry>(inject(JointWrites), {
    table,
    idOf: ({ item }) => item.guid,
    toRow,
    reportFailure: (error) => this.logFile.writeLogError(error, 'ProceedQueue: persisting requests failed'),
  });
  private underWay: Promise<unknown> = Promise.resolve();

  async load(): Promise<readonly QueueEntry[]> {
    // A phone short of room clears away what browsers don't count as lasting.
    navigator.storage?.persist?.().catch(noop);
    const rows = await this.worker.call(({ database }) => database.select(table, SyncContext.Default));
    const entries = rows as unknown as QueueEntry[];
    this.mirror.note(entries);
    return entries;
  }

  /**
   * Brings the table in line with the queue; done when it is, after all changes asked for before. A new request is
   * stored together with the records that it tells of, and goes together with what its answer changes in them.
   */
  async save(entries: readonly QueueEntry[]): Promise<void> {
    const gone = this.mirror.others(entries);
    if (gone.length)
      this.logFile.writeLogMessage(`RemoveRequests: Removing the following requests [${requestsLog(gone)}]`);
    const added = entries.filter(({ item }) => !this.mirror.has(item.guid) && !isSynchronisation(item));
    for (const { item } of added) this.drafts.handOver(item.localChanges);
    this.underWay = Promise.all([this.underWay, this.mirror.save(entries)]);
    await this.underWay;
  }

  /** Writing the request has failed: it is only in memory yet. */
  hasFailed(guid: string): boolean {
    return this.mirror.hasFailed(guid);
  }
}

function toRow(entry: QueueEntry): WriteRow {
  return { id: entry.item.guid, idx: entry.index, data: JSON.stringify(entry), modified: new Date() };
}
