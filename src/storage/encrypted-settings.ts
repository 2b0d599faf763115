import { inject, Injectable } from '@angular/core';
import { SyncContext } from '../core/entities/sync-context';
import { DatabaseService } from './database.service';

/** Values that belong in no store and no key-value storage: each a row of its own in the encrypted table "settings". */
@Injectable({ providedIn: 'root' })
export class EncryptedSettings {
  private readonly database = inject(DatabaseService);

  async read<Value>(name: string): Promise<Value | undefined> {
    const rows = await this.database.select<Partial<Record<string, Value>>>('settings', SyncContext.Default);
    return rows.find((row) => row[name])?.[name];
  }

  /** Where nothing is encrypted, a secret is not kept; all else then lies in the clear, as the records do. */
  async keep(name: string, value: unknown, isSecret = false): Promise<void> {
    const row = { id: name, data: JSON.stringify({ [name]: value }), modified: new Date() };
    await this.database.upsert('settings', [{ ...row, mayLieOpen: !isSecret }], SyncContext.Default);
  }

  async forget(names: readonly string[]): Promise<void> {
    await this.database.removeItems('settings', names, SyncContext.Default);
  }
}
