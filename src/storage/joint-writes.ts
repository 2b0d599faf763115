import { inject, Injectable } from '@angular/core';
import { DatabaseWorkerClient } from './database-worker-client';
import type { ContextWrites } from './storage-records';

interface Joint {
  readonly writes: ContextWrites[];
  readonly stored: Promise<void>;
}

/**
 * Writes of one go, with nothing awaited in between, are stored all or none: a record never shows what the request
 * beside it has yet to tell the server, unless that request is on the device too.
 */
@Injectable({ providedIn: 'root' })
export class JointWrites {
  private readonly worker = inject(DatabaseWorkerClient);
  private joint: Joint | null = null;

  /** Done when everything of this go is stored; fails when nothing of it is. */
  write(write: ContextWrites): Promise<void> {
    this.joint ??= this.begin();
    this.joint.writes.push(write);
    return this.joint.stored;
  }

  private begin(): Joint {
    const writes: ContextWrites[] = [];
    // Over before the call gets to the worker.
    queueMicrotask(() => (this.joint = null));
    return { writes, stored: this.worker.call(({ database }) => database.upsertMany(writes)) };
  }
}
