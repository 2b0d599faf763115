import { inject, Injectable } from '@angular/core';
import { SyncContext } from '../../core/entities/sync-context';
import { noop } from '../../core/utility/functions/functions';
import { DatabaseWorkerClient } from '../../storage/database-worker-client';
import { JointWrites } from '../../storage/joint-writes';
import { FileLogService } from '../../storage/log/file-log.service';
import type { ContextWrites, WriteRow } from '../../storage/storage-records';
import { RecordDrafts } from '../data/record-drafts';
import { requestsLog } from './machine/requests-log';
import type { QueueEntry } from './request-queue-item';

const table = 'requests';
const context = SyncContext.Default;

/**
 * Keeps the waiting requests on the device, so that they outlast a restart. It calls the database itself: what
 * could not be written must be known here, and is written the next time.
 */
@Injectable({ providedIn: 'root' })
export class RequestTable {
  private readonly worker = inject(DatabaseWorkerClient);
  private readonly jointWrites = inject(JointWrites);
  private readonly drafts = inject(RecordDrafts);
  private readonly logFile = inject(FileLogService);

  /** What the table will hold by the guids of the requests; null where that is uncertain after a failure. */
  private readonly stored = new Map<string, QueueEntry | null>();
  private underWay: Promise<unknown> = Promise.resolve();

  async load(): Promise<readonly QueueEntry[]> {
    // A phone short of room clears away what browsers don't count as lasting.
    navigator.storage?.persist?.().catch(noop);
    const rows = await this.worker.call(({ database }) => database.select(table, context));
    const entries = rows as unknown as QueueEntry[];
    for (const entry of entries) this.stored.set(entry.item.guid, entry);
    return entries;
  }

  /**
   * Brings the table in line with the queue; done when it is, after all changes asked for before. A new request is
   * stored together with the records that it tells of, and goes together with what its answer changes in them. One that
   * failed is tried again by itself: a photo without room on the device would keep out all that is entered after it.
   */
  async save(entries: readonly QueueEntry[]): Promise<void> {
    const held = new Set(entries.map(({ item }) => item.guid));
    const changed = entries.filter((entry) => this.stored.get(entry.item.guid) !== entry);
    const gone = [...this.stored.keys()].filter((guid) => !held.has(guid));
    const failed = changed.filter(({ item }) => this.hasFailed(item.guid));
    const others = changed.filter((entry) => !failed.includes(entry));
    this.underWay = Promise.all([
      this.underWay,
      this.write(others, (change) => this.jointWrites.write(change)),
      this.remove(gone),
      ...failed.map((entry) => this.write([entry], (change) => this.jointWrites.writeAlone(change))),
    ]);
    await this.underWay;
  }

  /** Writing the request has failed: it is only in memory yet. */
  hasFailed(guid: string): boolean {
    return this.stored.get(guid) === null;
  }

  private async write(
    entries: readonly QueueEntry[],
    store: (change: ContextWrites) => Promise<void>,
  ): Promise<void> {
    if (!entries.length) return;
    for (const { item } of entries) if (!this.stored.has(item.guid)) this.drafts.handOver(item.localChanges);
    for (const entry of entries) this.stored.set(entry.item.guid, entry);
    const writes = [{ entityName: table, updated: entries.map(toRow) }];
    await this.attempt(
      store({ writes, context }),
      entries.map(({ item }) => item.guid),
    );
  }

  private async remove(guids: readonly string[]): Promise<void> {
    if (!guids.length) return;
    const entries = guids.flatMap((guid) => this.stored.get(guid) ?? []);
    this.logFile.writeLogMessage(`RemoveRequests: Removing the following requests [${requestsLog(entries)}]`);
    for (const guid of guids) this.stored.delete(guid);
    const deletes = [{ entityName: table, deleted: guids }];
    await this.attempt(this.jointWrites.write({ deletes, context }), guids);
  }

  private async attempt(change: Promise<void>, guids: readonly string[]): Promise<void> {
    try {
      await change;
    } catch (error) {
      for (const guid of guids) this.stored.set(guid, null);
      this.logFile.writeLogError(error, 'ProceedQueue: persisting requests failed');
    }
  }
}

function toRow(entry: QueueEntry): WriteRow {
  return { id: entry.item.guid, idx: entry.index, data: JSON.stringify(entry), modified: new Date() };
}
