const patience = 40_000;
const reserve = 10_000;

/** Bytes a second that a phone brings out where there is hardly any network. */
const slowestLine = 16_000;

/** Bytes that may have left the application and not the phone. Before these, each piece sent is a sign of life. */
const mostUnderWay = 8_000_000;

/** Milliseconds in which nothing may come or go. Pictures need their time on a slow line. */
export function timeOutOf(length: number): number {
  return patience + 1000 * Math.floor(Math.min(length, mostUnderWay) / slowestLine);
}

/** Milliseconds after which a step that sends so much counts as stuck: its time-out should have ended it. */
export function stuckAfter(length = 0): number {
  return timeOutOf(length) + reserve;
}
