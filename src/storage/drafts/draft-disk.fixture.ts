import type { Provider } from '@angular/core';
import { NEVER } from 'rxjs';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { parseJson } from '../../core/utility/records/json';
import { DatabaseWorkerClient } from '../database-worker-client';
import { draftTable } from '../database/schema-versions';
import type { ContextDeletes, ContextWrites } from '../storage-records';

/** The part of the device that holds what is half done. Whoever starts the application with it again finds it there. */
export class DraftDisk {
  readonly rows = new Map<EntityId, EntityRecord>();
  /** How often something was written. */
  writes = 0;

  private readonly database = {
    select: async (table: string) => (table === draftTable ? [...this.rows.values()] : []),
    changeMany: async (changes: readonly (ContextWrites | ContextDeletes)[]) => {
      this.writes++;
      for (const change of changes) this.apply(change);
    },
  };

  readonly provider: Provider = {
    provide: DatabaseWorkerClient,
    useValue: {
      failures: NEVER,
      messages: NEVER,
      call: async <T>(operation: (worker: { database: unknown }) => T) => {
        // Whatever is written in the same go comes along.
        await null;
        return operation({ database: this.database });
      },
    },
  };

  private apply(change: ContextWrites | ContextDeletes): void {
    if ('deletes' in change) {
      const deletes = change.deletes.filter(({ entityName }) => entityName === draftTable);
      for (const id of deletes.flatMap(({ deleted }) => deleted)) this.rows.delete(id);
    } else {
      const writes = change.writes.filter(({ entityName }) => entityName === draftTable);
      for (const { id, data } of writes.flatMap(({ updated }) => updated))
        this.rows.set(id, parseJson<EntityRecord>(data)!);
    }
  }
}
