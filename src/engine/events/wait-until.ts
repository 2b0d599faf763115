import { defer, first, map, type Observable, repeat, timer } from 'rxjs';

const longestWait = 60_000;

/**
 * Emits once when the clock has reached the time. The clock is looked at again every minute: the timers of the
 * platform wait for 24 days at most, and they stand still while the phone sleeps.
 */
export function waitUntil(time: Date): Observable<void> {
  const timeLeft = () => Math.max(time.getTime() - Date.now(), 0);
  return defer(() => timer(Math.min(timeLeft(), longestWait))).pipe(
    repeat(),
    first(() => timeLeft() === 0),
    map(() => undefined),
  );
}
