import { map, type MonoTypeOperatorFunction, of, switchMap, timer } from 'rxjs';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { shortestDay } from '../operators/leaving/finish-process';

/** More operations than any sound workflow has between two screens. */
const mostInARow = 500;
/** Milliseconds: who waits that long for an answer leaves the page its time. */
const longPause = 1000;

/**
 * Operations may lead back to each other without a screen between them, say until there is a tour. They would leave the
 * page no time for anything else, so in the end each has to wait as long as a day without work lasts.
 */
export function slowDownCircles(): MonoTypeOperatorFunction<CurrentActivity | null> {
  let latest = '';
  let begun = 0;
  let inARow = 0;
  return switchMap((task) => {
    if (task && task.guid !== latest) {
      inARow = Date.now() - begun < longPause ? inARow + 1 : 1;
      latest = task.guid;
    }
    const turn = task && inARow > mostInARow ? timer(shortestDay) : of(0);
    return turn.pipe(
      map(() => {
        begun = Date.now();
        return task;
      }),
    );
  });
}
