import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { delay } from '../../core/utility/functions/functions';
import { selectApp } from '../../state/app/app.selectors';
import { DatabaseWorkerClient } from '../database-worker-client';
import { draftTable } from '../database/schema-versions';
import { JointWrites } from '../joint-writes';
import { FileLogService } from '../log/file-log.service';

export type RecordName = readonly [entityName: string, id: EntityId];

export interface Draft {
  readonly name: string;
  readonly value: unknown;
  /** It goes when the office deletes one of these records. Those said before stay unless there are others. */
  readonly about?: readonly RecordName[];
}

interface OwnedDraft extends Draft {
  readonly owner: string;
  readonly kind: string;
}

interface DraftRow {
  readonly id: number;
  readonly draft: OwnedDraft;
}

const context = SyncContext.Default;
const pauseBeforeReadingAgain = 1000;

/**
 * What is half done, each piece in a row of its own, so that a keystroke writes none of the rest. It belongs to the
 * technician who began it, at the server where he did: nobody else finds it, and no logout touches it.
 *
 * Values come back as JSON has them: dates are texts.
 */
@Injectable({ providedIn: 'root' })
export class Drafts {
  private readonly store = inject(Store);
  private readonly worker = inject(DatabaseWorkerClient);
  private readonly jointWrites = inject(JointWrites);
  private readonly logFile = inject(FileLogService);

  private readonly rows = new Map<string, DraftRow>();
  /** Writing these has failed: they are only in memory yet. */
  private readonly unstored = new Set<string>();
  private lastId = 0;
  private isRead = false;

  /** Nothing is found before. */
  readonly ready: Promise<void> = this.readRows();

  find<Value>(kind: string, name: string): Value | undefined {
    const row = this.rows.get(keyOf({ owner: this.owner, kind, name }));
    return row?.draft.value as Value | undefined;
  }

  /** In the order in which they were begun. */
  all<Value>(kind: string): (readonly [name: string, value: Value])[] {
    const drafts = this.ownDrafts().filter((draft) => draft.kind === kind);
    return drafts.map(({ name, value }) => [name, value as Value]);
  }

  /** Writes only what is new, together with all else that is stored in the same go; done when it is on the device. */
  async keep(kind: string, drafts: readonly Draft[]): Promise<void> {
    if (!this.isRead) await this.ready;
    const { owner } = this;
    await this.write(drafts.flatMap((draft) => this.change({ owner, kind, ...draft }) ?? []));
  }

  async forget(kind: string, names: readonly string[]): Promise<void> {
    if (!this.isRead) await this.ready;
    await this.remove(names.map((name) => keyOf({ owner: this.owner, kind, name })));
  }

  /** The office has deleted these records. */
  async forgetAbout(deleted: readonly RecordName[]): Promise<void> {
    const gone = new Set(deleted.map(String));
    const isGone = ({ about = [] }: Draft) => about.some((record) => gone.has(String(record)));
    await this.remove(this.ownDrafts().filter(isGone).map(keyOf));
  }

  /** Also what others have begun here: the device gets another server. */
  async forgetAll(): Promise<void> {
    await this.ready;
    await this.remove([...this.rows.keys()]);
  }

  /** For a database that was made anew. */
  async storeAll(): Promise<void> {
    await this.ready;
    await this.write([...this.rows.values()]);
  }

  private change({ owner, kind, name, value, about }: OwnedDraft): DraftRow | null {
    const key = keyOf({ owner, kind, name });
    const known = this.rows.get(key);
    const text = JSON.stringify({ owner, kind, name, value, about: about ?? known?.draft.about });
    if (known && !this.unstored.has(key) && JSON.stringify(known.draft) === text) return null;
    const row = { id: known?.id ?? this.nextId(), draft: JSON.parse(text) as OwnedDraft };
    this.rows.set(key, row);
    return row;
  }

  private async write(rows: readonly DraftRow[]): Promise<void> {
    if (!rows.length) return;
    const keys = rows.map(({ draft }) => keyOf(draft));
    const updated = rows.map((row) => ({ id: row.id, data: JSON.stringify(row) }));
    for (const key of keys) this.unstored.delete(key);
    try {
      await this.jointWrites.write({ writes: [{ entityName: draftTable, updated }], context });
    } catch (error) {
      for (const key of keys) this.unstored.add(key);
      this.logFile.writeLogError(error, 'what is half done could not be stored');
    }
  }

  private async remove(keys: readonly string[]): Promise<void> {
    const deleted = keys.flatMap((key) => this.rows.get(key)?.id ?? []);
    if (!deleted.length) return;
    for (const key of keys) this.rows.delete(key);
    try {
      await this.jointWrites.write({ deletes: [{ entityName: draftTable, deleted }], context });
    } catch (error) {
      this.logFile.writeLogError(error, 'what is done could not be deleted');
    }
  }

  private async readRows(): Promise<void> {
    for (const row of await this.selectRows()) {
      this.rows.set(keyOf(row.draft), row);
      this.lastId = Math.max(this.lastId, row.id);
    }
    this.isRead = true;
  }

  /** To go on without them could leave a half-written report behind. */
  private async selectRows(): Promise<readonly DraftRow[]> {
    try {
      const rows = await this.worker.call(({ database }) => database.select(draftTable, context));
      return rows as unknown as readonly DraftRow[];
    } catch (error) {
      this.logFile.writeLogError(error, 'reading what is half done failed');
      await delay(pauseBeforeReadingAgain);
      return this.selectRows();
    }
  }

  private ownDrafts(): readonly OwnedDraft[] {
    const { owner } = this;
    return [...this.rows.values()].map(({ draft }) => draft).filter((draft) => draft.owner === owner);
  }

  private get owner(): string {
    const [technician, server] = [selectApp.activeResource, selectApp.serverUrl];
    return JSON.stringify([this.store.selectSnapshot(technician), this.store.selectSnapshot(server)]);
  }

  /** Ascending, so that the rows keep their order; and by the clock, as a second window may add some too. */
  private nextId(): number {
    return (this.lastId = Math.max(this.lastId + 1, Date.now()));
  }
}

function keyOf({ owner, kind, name }: Pick<OwnedDraft, 'owner' | 'kind' | 'name'>): string {
  return JSON.stringify([owner, kind, name]);
}
