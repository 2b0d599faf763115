/*
 * Offers both objects to the thread that started the worker, through Comlink.
 */
import { expose } from 'comlink';
import { createDatabaseWorker } from './database-worker';

expose(createDatabaseWorker());
