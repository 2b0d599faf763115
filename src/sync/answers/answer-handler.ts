import { InjectionToken, type Type } from '@angular/core';
import type { RequestResponse } from '../queue/request-queue-item';

/**
 * What the owner of a request does with its answers: mostly the server gives a record made on this device its number.
 * Refusals and failures come here too, but never those about the login.
 */
export abstract class AnswerHandler {
  abstract handle(answer: RequestResponse): void;
  /** The server has refused the request for good; it won't be sent again. */
  giveUp?(answer: RequestResponse): void;
}

/** By the web service that they answer. They are loaded before the first request leaves. */
export type AnswerHandlerLoaders = Readonly<Record<string, () => Promise<Type<AnswerHandler>>>>;

/** The handlers of all areas; the shell provides them. */
export const ANSWER_HANDLERS = new InjectionToken<AnswerHandlerLoaders>('ANSWER_HANDLERS');
