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

  async keep(name: string, value: unknown): Promise<void> {
    const data = JSON.stringify({ [name]: value });
    await this.database.upsert('settings', [{ id: name, data, modified: new Date() }], SyncContext.Default);
  }
}
