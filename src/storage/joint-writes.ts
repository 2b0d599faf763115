import { inject, Injectable } from '@angular/core';
import { DatabaseWorkerClient } from './database-worker-client';
import type { ContextDeletes, ContextWrites } from './storage-records';

type Change = ContextWrites | ContextDeletes;

interface Joint {
  readonly changes: Change[];
  readonly stored: Promise<void>;
}

/**
 * Writes and deletions of one go, with nothing awaited in between, reach the tables in their order, all or none: a
 * record never shows what the request beside it has yet to tell the server, unless that request is on the device too.
 */
@Injectable({ providedIn: 'root' })
export class JointWrites {
  private readonly worker = inject(DatabaseWorkerClient);
  private joint: Joint | null = null;

  /** Done when everything of this go is stored; fails when nothing of it is. */
  write(change: Change): Promise<void> {
    this.joint ??= this.begin();
    this.joint.changes.push(change);
    return this.joint.stored;
  }

  /** A change that may fail and must take no other along. What comes behind it in the same go is stored behind it. */
  writeAlone(change: Change): Promise<void> {
    this.joint = null;
    return this.begin([change]).stored;
  }

  private begin(changes: Change[] = []): Joint {
    // Over before the call gets to the worker.
    queueMicrotask(() => (this.joint = null));
    return { changes, stored: this.worker.call(({ database }) => database.changeMany(changes)) };
  }
}
