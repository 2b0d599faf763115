const patience = 40_000;
const reserve = 10_000;

/** Bytes a second that a phone brings out where there is hardly any network. */
const slowestLine = 16_000;

/** Milliseconds that a request may take. Pictures need their time on a slow line. */
export function timeOutOf(body: string): number {
  return patience + 1000 * Math.floor(body.length / slowestLine);
}

/** Milliseconds after which a step that sends this body counts as stuck: its time-out should have ended it. */
export function stuckAfter(body = ''): number {
  return timeOutOf(body) + reserve;
}
