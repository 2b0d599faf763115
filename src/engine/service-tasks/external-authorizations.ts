import { inject, Injectable } from '@angular/core';
import { SyncContext } from '../../core/entities/sync-context';
import { DatabaseService } from '../../storage/database.service';
import type { Authorizations } from './take-authorizations';

const rowId = 'externalAuthorizations';

interface AuthorizationsRow {
  readonly [rowId]?: Authorizations;
}

/** Keeps the workflow's credentials for other systems: only in the encrypted table "settings", never in a store. */
@Injectable({ providedIn: 'root' })
export class ExternalAuthorizations {
  private readonly database = inject(DatabaseService);

  /** Those of the workflow before are forgotten. */
  async keep(authorizations: Authorizations): Promise<void> {
    const data = JSON.stringify({ [rowId]: authorizations });
    await this.database.upsert('settings', [{ id: rowId, data, modified: new Date() }], SyncContext.Default);
  }

  async find(elementId: string): Promise<string | undefined> {
    const rows = await this.database.select<AuthorizationsRow>('settings', SyncContext.Default);
    return rows.find((row) => row[rowId])?.[rowId]?.[elementId];
  }
}
