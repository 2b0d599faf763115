import { DataType } from '../../../core/entities/data-type';
import { SyncContext } from '../../../core/entities/sync-context';
import type { CacheItem } from '../ports.tmp';

type Changes = Record<string, Record<string, unknown>>;

/** What outlasts a restart of the application: the stored requests and the changes to synchronise. */
export class ModelDatabase {
  readonly requests = new Map<string, string>();
  readonly pending: Partial<Record<SyncContext, Changes>> = {};

  change(context: SyncContext, id: number, fields: Record<string, unknown>): void {
    const calls = (this.pending[context] ??= {});
    calls[id] = { ...calls[id], ...fields };
  }

  async select() {
    return [...this.requests.values()].map((row) => JSON.parse(row));
  }

  async upsert(_table: string, rows: { id: string; data: string }[]) {
    for (const { id, data } of rows) this.requests.set(id, data);
  }

  async removeItems(_table: string, ids: string[]) {
    for (const id of ids) this.requests.delete(id);
  }

  async getCacheItems(context: SyncContext): Promise<CacheItem[]> {
    return [this.cacheItem(context)];
  }

  async getCacheLocalChanges(): Promise<Partial<Record<SyncContext, CacheItem[]>>> {
    const contexts = (Object.keys(this.pending) as SyncContext[]).filter(
      (context) => Object.keys(this.pending[context] ?? {}).length,
    );
    return Object.fromEntries(contexts.map((context) => [context, [this.cacheItem(context)]]));
  }

  /** A change is confirmed once the server sends the same value. */
  async handleSyncResponse(
    answer: { Entities?: { Task?: { items: Record<string, unknown>[] } } } | null,
    _queued: unknown,
    context: SyncContext,
  ) {
    for (const item of answer?.Entities?.Task?.items ?? []) {
      const calls = this.pending[context] ?? {};
      const id = String(item['Nr']);
      const open = Object.entries(calls[id] ?? {}).filter(([field, value]) => item[field] !== value);
      if (open.length) calls[id] = Object.fromEntries(open);
      else delete calls[id];
    }
  }

  private cacheItem(context: SyncContext): CacheItem {
    return {
      name: 'Task',
      local: [],
      idType: DataType.TInt,
      idField: 'Nr',
      changesToWrite: structuredClone(this.pending[context] ?? {}),
      idsToLoad: [],
      maxModified: new Date(0),
      customEntity: false,
    };
  }
}
