import type { MessageName } from '../../src/sync/messages/message-catalogue';
import type { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import type { User } from '../accounts/accounts';
import type { DemoWorld } from '../control/demo-world';
import type { Payload } from '../messages/answer-form';
import type { Message } from '../messages/read-message';

/** Who sends a message, in which language, and the world it acts on. */
export interface Sender {
  readonly user: User;
  readonly language: number;
  readonly world: DemoWorld;
}

/** What the answer says beyond "done", or the code of a refusal. */
export type Outcome = Payload | WebServiceResultCode;

export type WebService<Name extends MessageName> = (message: Message<Name>, sender: Sender) => Outcome;

export const done: Payload = {};
