import { text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class PingRequest extends xmlRequest('Ping', {}) {}

export class PingResponse extends wrappedAnswer({
  PingResult: text,
}) {}
