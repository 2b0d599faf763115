/*
 * Runs the application's database and store without any user interface, and offers the browser
 * test a set of functions on the window. Changes flow from the database through a subscription
 * into the store. The entities are registered before the functions are published, so a test that
 * waits for them finds the database ready. The timed functions come in pairs, the application's
 * own way and the bare one, and share one way of measuring.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideStore, Store } from '@ngxs/store';
import { EntitySchema } from '../../../src/core/entities/entity-schema';
import { SyncContext } from '../../../src/core/entities/sync-context';
import { ApplyWorkerChange } from '../../../src/state/entities/entities.actions';
import { EntitiesState } from '../../../src/state/entities/entities.state';
import { DatabaseService } from '../../../src/storage/database.service';
import { damageRow, exportKey, readBare, readBytes, writeBare } from './bare-database';
import { answerWith, entityNames } from './records';

/** Milliseconds of a run, and of the longest stretch in which the page could not answer. */
export interface Timing {
  readonly total: number;
  /**
   * The greatest delay of a task that was due, in milliseconds.
   */
  readonly longestBlock: number;
}

declare global {
  interface Window {
    bench: typeof bench;
  }
  const scheduler: {
    postTask(task: () => void, options: { priority: 'user-blocking'; delay: number }): Promise<void>;
  };
}

const application = await createApplication({
  providers: [provideZonelessChangeDetection(), provideStore([EntitiesState], { developmentMode: false })],
});
const database = application.injector.get(DatabaseService);
const store = application.injector.get(Store);
// Subscribed before the database gets any work, so that the store misses no change.
database.dataChanges.subscribe((changes) => store.dispatch(new ApplyWorkerChange(changes)));

const idFields = Object.fromEntries(entityNames.map((name) => [name, EntitySchema[name].idField]));
// The same names and id fields serve the bare functions, so both sides work on the same tables.
await database.addEntitiesToCache({
  entitiesPerSyncContext: { [SyncContext.Default]: entityNames },
  entityIdFields: Object.fromEntries(
    entityNames.map((name) => {
      const { idField, modifiedField, fields } = EntitySchema[name];
      return [name, { idField, modifiedField, idType: fields[idField].type }];
    }),
  ),
});

const bench = {
  readBytes,
  damageRow,
  exportKey,
  fill: async (count: number) => {
    await database.handleSyncResponse(answerWith(count), () => []);
    // The writes may still be under way when the response is handled. Without this wait a merge
    // would look faster than the bare one, which waits for its transaction to complete.
    await allWritten();
  },
  load: () => measure(() => database.appStart()),
  loadBare: () => measure(() => readBare(entityNames)),
  merge: (count: number) => {
    // Built before the clock starts, so that making up the records doesn't count.
    const answer = answerWith(count);
    return measure(async () => {
      await database.handleSyncResponse(answer, () => []);
      await allWritten();
    });
  },
  mergeBare: (count: number) => {
    const answer = answerWith(count);
    return measure(() => writeBare(answer, idFields));
  },
  countInStore: () =>
    Object.values(store.snapshot().entities as typeof EntitySchema).reduce(
      (count, { ids }) => count + ids.length,
      0,
    ),
};
window.bench = bench;

/** Any table is read behind all writes. */
function allWritten(): Promise<unknown> {
  return database.select('customObjectDefinitions', SyncContext.Default);
}

/** In milliseconds: they must not take the page's whole time. */
const pauseBetweenTaps = 2;

/** Work of the same rank as a tap is done as soon as the page is free to answer one. */
async function measure(run: () => Promise<unknown>): Promise<Timing> {
  // While the work runs, a small task keeps rescheduling itself, and its lateness shows how long
  // the page was blocked. If it is due at 102 ms but gets its turn at 142 ms, the block lasted 40
  // ms.
  const start = performance.now();
  let due = start;
  let longestBlock = 0;
  let isRunning = true;
  const answer = () => {
    longestBlock = Math.max(longestBlock, performance.now() - due);
    due = performance.now() + pauseBetweenTaps;
    // The next task is requested from within the current one, so they never pile up during a
    // block.
    if (isRunning) void scheduler.postTask(answer, { priority: 'user-blocking', delay: pauseBetweenTaps });
  };
  answer();
  await run();
  const total = performance.now() - start;
  // Ends the chain: a task that is already scheduled runs once more, but requests no other.
  isRunning = false;
  // Looks once more, since a block that lasted until the end has not been seen by a task yet.
  return { total, longestBlock: Math.max(longestBlock, performance.now() - due) };
}
