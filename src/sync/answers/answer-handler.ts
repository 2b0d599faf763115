import { InjectionToken, type Provider } from '@angular/core';
import type { RequestResponse } from '../queue/request-queue-item';

/**
 * Takes over what the server says of a record made on this device, mostly its number. `localNumber` is the one the
 * record had when its request was queued.
 */
export type HandleAnswer = (localNumber: number, answer: RequestResponse) => void;

export interface AnswerHandler {
  /** The web service whose successful answers are handled. */
  readonly ws: string;
  /** The type of the record that the request carried. */
  readonly entityName: string;
  readonly handle: HandleAnswer;
}

export const AnswerHandlers = new InjectionToken<readonly AnswerHandler[]>('AnswerHandlers');

/** Lets the owner of a record type handle the answers about it. `create` may inject what it needs. */
export function provideAnswerHandler(ws: string, entityName: string, create: () => HandleAnswer): Provider {
  return {
    provide: AnswerHandlers,
    useFactory: (): AnswerHandler => ({ ws, entityName, handle: create() }),
    multi: true,
  };
}
