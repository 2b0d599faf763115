import { inject, Injectable, InjectionToken } from '@angular/core';
import { type Endpoint, proxy, type Remote, wrap } from 'comlink';
import { Subject } from 'rxjs';
import { noop } from '../core/utility/functions/functions';
import { databaseName } from './database/schema-versions';
import { hasPageEnded } from './page-end';
import type { DatabaseWorker } from './worker/database-worker';
import { type FailureRecord, toFailureRecord } from './worker/worker-listener';

/** Starts the worker. Tests put a channel to one on their own thread in its place. */
export const DatabaseEndpoint = new InjectionToken<() => Endpoint>('DatabaseEndpoint', {
  providedIn: 'root',
  factory: () => () =>
    new Worker(new URL('./worker/database.worker', import.meta.url), { type: 'module', name: 'database' }),
});

/** Milliseconds for which a script that could not be loaded counts as missing. */
export const pauseBeforeLoadingAgain = 1000;

/** The worker's two objects as they are called from here. */
export type RemoteDatabase = { readonly [name in keyof DatabaseWorker]: Remote<DatabaseWorker[name]> };

/** Starts the database in its worker and carries calls there and reports back. */
@Injectable({ providedIn: 'root' })
export class DatabaseWorkerClient {
  readonly failures = new Subject<{ readonly error: FailureRecord; readonly context: string }>();
  readonly messages = new Subject<string>();

  private readonly startWorker = inject(DatabaseEndpoint);
  private worker?: Promise<{ readonly remote: RemoteDatabase }>;

  /**
   * The first call starts the worker. Each waits until the database is open, and fails when it could not be opened.
   * Calls keep their order.
   */
  async call<T>(operation: (worker: RemoteDatabase) => Promise<T>): Promise<T> {
    this.worker ??= this.start();
    try {
      return await operation((await this.worker).remote);
    } catch (error) {
      // The new page does anew what could not be stored here. Nobody may go on as if it had been.
      if (hasPageEnded()) return new Promise(noop);
      throw error;
    }
  }

  /** For a database that is beyond help: it goes with all that it holds, and the next call makes a new one. */
  beginAnew(): Promise<void> {
    this.worker = undefined;
    const deletion = indexedDB.deleteDatabase(databaseName);
    return new Promise((resolve, reject) => {
      deletion.onsuccess = () => resolve();
      deletion.onerror = () => reject(deletion.error);
    });
  }

  private async start(): Promise<{ readonly remote: RemoteDatabase }> {
    const endpoint = this.startWorker();
    const remote = wrap(endpoint) as unknown as RemoteDatabase;
    const listener = proxy({
      reportFailure: (error: FailureRecord, context: string) => this.failures.next({ error, context }),
      writeLogMessage: (text: string) => this.messages.next(text),
    });
    await Promise.race([remote.database.init(listener), this.watchForErrors(endpoint)]);
    return { remote };
  }

  /**
   * A worker whose script is missing or broken never answers: it only raises this event. Nothing is said of a script
   * that was cut off on its way, which the next call asks for again.
   */
  private watchForErrors(endpoint: Endpoint): Promise<never> {
    return new Promise((_resolve, reject) =>
      endpoint.addEventListener('error', (event) => {
        const { message } = event as ErrorEvent;
        if (!message) setTimeout(() => (this.worker = undefined), pauseBeforeLoadingAgain);
        const error = new Error(message || 'the script could not be loaded');
        this.failures.next({ error: toFailureRecord(error), context: 'database worker' });
        reject(error);
      }),
    );
  }
}
