/*
 * Wires both objects to one storage, so `database.init` has to finish before `handlers` can read
 * any table.
 */
import { EntityStorage } from './entity-storage';
import { SyncHandlers } from './sync-handlers';
import { TableOperations } from './table-operations';

/** The two objects that the application calls. */
export interface DatabaseWorker {
  readonly database: TableOperations;
  readonly handlers: SyncHandlers;
}

export function createDatabaseWorker(): DatabaseWorker {
  // Shared, because each object must see the cache changes of the other.
  const storage = new EntityStorage();
  return { database: new TableOperations(storage), handlers: new SyncHandlers(storage) };
}
