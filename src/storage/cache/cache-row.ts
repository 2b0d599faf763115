import { SyncContext } from '../../core/entities/sync-context';
import type { TableChange } from '../database/local-database';
import { type CacheItem, hasPendingChanges } from './cache-item';

export const cacheTable = 'cache';

/** How items are stored, in one go: at the start there are a hundred of them. */
export function cacheChange(held: readonly (readonly [CacheItem, SyncContext])[]): TableChange {
  const rows = held.map(([item, context]) => rowChange(item, context));
  return {
    table: cacheTable,
    remove: rows.flatMap(({ remove = [] }) => remove),
    put: rows.flatMap(({ put = [] }) => put),
  };
}

/**
 * Of the other contexts only what waits for the server is kept over a restart: their records are not stored and have
 * to be asked for again.
 */
function rowChange(item: CacheItem, context: SyncContext): Pick<TableChange, 'remove' | 'put'> {
  const modified = new Date();
  if (context === SyncContext.Default) {
    return { put: [{ id: item.name, data: item, modified }] };
  }
  const id = `${context}/${item.name}`;
  if (!hasPendingChanges(item)) return { remove: [id] };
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
  return { put: [{ id, data, modified }] };
}
