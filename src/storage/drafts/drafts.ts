import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { delay } from '../../core/utility/functions/functions';
import { selectOwner } from '../../state/app/app.selectors';
import { DatabaseWorkerClient } from '../database-worker-client';
import { draftTable } from '../database/schema-versions';
import { JointWrites } from '../joint-writes';
import { FileLogService } from '../log/file-log.service';
import { MirroredTable } from '../mirrored-table';

export type RecordName = readonly [entityName: string, id: EntityId];

export interface Draft<Value = unknown> {
  readonly name: string;
  readonly value: Value;
  /** It goes when the office deletes one of these records. Those said before stay unless there are others. */
  readonly about?: readonly RecordName[];
  /** Nothing is lost with it: it is there to look back at, or to be corrected. Stays as it was said before. */
  readonly isDone?: boolean;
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
  private readonly logFile = inject(FileLogService);

  private readonly rows = new Map<string, DraftRow>();
  private readonly table = new MirroredTable<DraftRow>(inject(JointWrites), {
    table: draftTable,
    idOf: ({ id }) => id,
    toRow: (row) => ({ id: row.id, data: JSON.stringify(row) }),
    reportFailure: (error) => this.logFile.writeLogError(error, 'what is half done could not be stored'),
  });
  private lastId = 0;
  private isRead = false;

  /** Nothing is found before. */
  readonly ready: Promise<void> = this.readRows();

  find<Value>(kind: string, name: string): Value | undefined {
    const row = this.rows.get(keyOf({ owner: this.owner, kind, name }));
    return row?.draft.value as Value | undefined;
  }

  /** Whether something of these kinds would be lost, whoever began it. */
  hasAnyOf(kinds: readonly string[]): boolean {
    return [...this.rows.values()].some(({ draft }) => kinds.includes(draft.kind) && !draft.isDone);
  }

  /** In the order in which they were begun. */
  all<Value>(kind: string): readonly Draft<Value>[] {
    return this.ownDrafts().filter((draft) => draft.kind === kind) as readonly (OwnedDraft & Draft<Value>)[];
  }

  /** Those that go when the office deletes the record. */
  about<Value>(kind: string, [entityName, id]: RecordName): readonly Draft<Value>[] {
    const isIt = ([name, key]: RecordName) => name === entityName && String(key) === String(id);
    return this.all<Value>(kind).filter(({ about }) => about?.some(isIt));
  }

  /** The records of a type that something half done is about. */
  idsAbout(entityName: string): readonly EntityId[] {
    const records = this.ownDrafts().flatMap(({ about = [] }) => about);
    return records.filter(([name]) => name === entityName).map(([, id]) => id);
  }

  /** Writes only what is new, together with all else that is stored in the same go; done when it is on the device. */
  async keep(kind: string, drafts: readonly Draft[]): Promise<void> {
    if (!this.isRead) await this.ready;
    const { owner } = this;
    for (const { name, value, about, isDone } of drafts)
      this.put({ owner, kind, name, value, about, isDone });
    await this.save();
  }

  async forget(kind: string, names: readonly string[]): Promise<void> {
    if (!this.isRead) await this.ready;
    await this.remove(names.map((name) => keyOf({ owner: this.owner, kind, name })));
  }

  /** The office has deleted these records. */
  async forgetAbout(deleted: readonly RecordName[]): Promise<void> {
    if (!this.isRead) await this.ready;
    const gone = new Set(deleted.map(String));
    const isGone = ({ about = [] }: Draft) => about.some((record) => gone.has(String(record)));
    await this.remove(this.ownDrafts().filter(isGone).map(keyOf));
  }

  /** The technician has agreed to lose it. */
  async forgetOwn(): Promise<void> {
    await this.ready;
    await this.remove(this.ownDrafts().map(keyOf));
  }

  /** Also what others have begun here: the device gets another server. */
  async forgetAll(): Promise<void> {
    await this.ready;
    await this.remove([...this.rows.keys()]);
  }

  /** For a database that was made anew. */
  async storeAll(): Promise<void> {
    await this.ready;
    this.table.forget();
    await this.save();
  }

  private put(draft: OwnedDraft): void {
    const key = keyOf(draft);
    const known = this.rows.get(key);
    const { about = known?.draft.about, isDone = known?.draft.isDone } = draft;
    const text = JSON.stringify({ ...draft, about, isDone });
    if (known && JSON.stringify(known.draft) === text) return;
    this.rows.set(key, { id: known?.id ?? this.nextId(), draft: JSON.parse(text) as OwnedDraft });
  }

  private remove(keys: readonly string[]): Promise<void> {
    for (const key of keys) this.rows.delete(key);
    return this.save();
  }

  private save(): Promise<void> {
    return this.table.save([...this.rows.values()]);
  }

  private async readRows(): Promise<void> {
    const rows = await this.selectRows();
    this.table.note(rows);
    for (const row of rows) {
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
    return this.store.selectSnapshot(selectOwner);
  }

  /** Ascending, so that the rows keep their order; and by the clock, as a second window may add some too. */
  private nextId(): number {
    return (this.lastId = Math.max(this.lastId + 1, Date.now()));
  }
}

function keyOf({ owner, kind, name }: Pick<OwnedDraft, 'owner' | 'kind' | 'name'>): string {
  return JSON.stringify([owner, kind, name]);
}
