import { refuse, reply, type Reply } from '../http/reply';

const period = 90_000;
const outage = 6_000;

const answers: readonly Reply[] = [
  refuse(500, 'Internal server error'),
  refuse(503, 'Service unavailable'),
  reply(200, { Fault: { faultstring: 'The database does not answer.' } }),
];

/** What an odd server says for a few seconds of every minute and a half, each time in another way. */
export function answerOutOfOrder(time: number): Reply | null {
  const isOut = time % period >= period - outage;
  return isOut ? answers[Math.floor(time / period) % answers.length] : null;
}
