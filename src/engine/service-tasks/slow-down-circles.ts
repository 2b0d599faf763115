import { map, type MonoTypeOperatorFunction, of, switchMap } from 'rxjs';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { Brake } from '../brake';

/** More operations than any sound workflow has between two screens. */
const mostOperations = 500;

/** Lets one operation after the other run, but leaves the page its time. */
export function slowDownCircles(): MonoTypeOperatorFunction<CurrentActivity | null> {
  const brake = new Brake(mostOperations);
  let latest = '';
  return switchMap((task) => {
    if (!task) return of(null);
    if (task.guid !== latest) brake.count();
    latest = task.guid;
    return brake.turn().pipe(map(() => task));
  });
}
