import { SyncContext } from '../../core/entities/sync-context';
import type { TableChange } from '../database/local-database';
import { type CacheItem, hasPendingChanges } from './cache-item';

export const cacheTable = 'cache';

/**
 * How an item is stored. Of the other contexts only what waits for the server is kept over a restart: their
 * records are not stored and have to be asked for again.
 */
export function cacheRowChange(item: CacheItem, context: SyncContext): TableChange {
  const modified = new Date();
  if (context === SyncContext.Default) {
    return { table: cacheTable, put: [{ id: item.name, data: item, modified }] };
  }
  const id = `${context}/${item.name}`;
  if (!hasPendingChanges(item)) return { table: cacheTable, remove: [id] };
  const { name, idType, idField, modifiedField, changesToWrite, customEntity } = item;
  const data = {
    name,
    idType,
    idField,
    modifiedField,
    changesToWrite,
    customEntity,
    syncContext: context,
  };
  return { table: cacheTable, put: [{ id, data, modified }] };
}
