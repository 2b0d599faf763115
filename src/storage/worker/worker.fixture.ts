import type { EntityChangeSet, LocalChanges } from '../../core/entities/entity-changes';
import { DataType } from '../../core/entities/data-type';
import { SyncContext } from '../../core/entities/sync-context';
import { IncomingChanges } from '../incoming-changes';
import type { CacheRegistration, RecordsOfCustomers } from '../storage-records';
import { createDatabaseWorker, type DatabaseWorker } from './database-worker';
import type { ChangeReceiver, FailureRecord, WorkerListener } from './worker-listener';

/** A worker on the thread of the test, and what it has reported. */
export interface TestWorker extends Pick<DatabaseWorker, 'database'> {
  readonly handlers: Pick<DatabaseWorker['handlers'], 'addEntitiesToCache' | 'clearData'>;
  appStart(ofCustomers?: RecordsOfCustomers): Promise<EntityChangeSet>;
  handleSyncResponse(answer: unknown, context?: SyncContext, sent?: LocalChanges): Promise<EntityChangeSet>;
  readonly failures: { error: FailureRecord; context: string }[];
  readonly messages: string[];
}

/** Starts the worker as the application does; a second start finds what the first has stored. */
export async function startWorker(): Promise<TestWorker> {
  const { database, handlers } = createDatabaseWorker();
  const failures: TestWorker['failures'] = [];
  const messages: string[] = [];
  const listener: WorkerListener = {
    reportFailure: (error, context) => void failures.push({ error, context }),
    writeLogMessage: (text) => void messages.push(text),
  };
  await database.init(listener);
  return {
    database,
    handlers,
    failures,
    messages,
    appStart: (ofCustomers) => collect((receive) => handlers.appStart(receive, ofCustomers)),
    handleSyncResponse: (answer, context = SyncContext.Default, sent = {}) =>
      collect((receive) => handlers.handleSyncResponse(answer, { context, queued: [], sent }, receive)),
  };
}

async function collect(work: (receive: ChangeReceiver) => Promise<unknown>): Promise<EntityChangeSet> {
  const incoming = new IncomingChanges();
  await work((portion) => void incoming.add(structuredClone(portion)));
  return incoming.toChangeSet(() => '');
}

const numbered = { idType: DataType.TInt, idField: 'Nr', modifiedField: 'Modified' };

/** The types that a day's work needs, in the contexts that know them. */
export const registration: CacheRegistration = {
  entitiesPerSyncContext: {
    [SyncContext.Default]: ['Task', 'SCService2Call', 'Customer', 'Checklist'],
    [SyncContext.CallPool]: ['Task'],
    [SyncContext.CustomerBase]: ['Customer', 'Task'],
    [SyncContext.CustomerList]: ['Customer'],
  },
  entityIdFields: {
    Task: numbered,
    Customer: numbered,
    SCService2Call: { ...numbered, idField: 'NR' },
    Checklist: { idField: '', modifiedField: '' },
  },
};
