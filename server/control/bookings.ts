import { createHash } from 'node:crypto';
import type { Reply } from '../http/reply';
import type { ReceivedRequest } from './request-log';

type Request = Pick<ReceivedRequest, 'service' | 'headers' | 'body'>;

/**
 * What was booked, by the body that asked for it. When an answer gets lost, the device sends the same body
 * again and gets the same answer, and nothing is booked twice. Its "x-request-id" would not tell: ids start
 * anew with the application, and a synchronisation carries the id of the request behind it.
 */
export class Bookings {
  private readonly answers = new Map<string, Reply>();

  find(request: Request): Reply | undefined {
    return this.answers.get(keyOf(request));
  }

  add(request: Request, answer: Reply): void {
    this.answers.set(keyOf(request), answer);
  }
}

function keyOf({ service, headers, body }: Request): string {
  const device = headers['x-udid'] ?? '';
  return createHash('sha256')
    .update(JSON.stringify([device, service, body]))
    .digest('base64');
}
