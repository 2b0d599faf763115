import type { Store } from '@ngxs/store';
import { defer, type Observable, retry } from 'rxjs';
import { shortestDay } from './operators/leaving/finish-process';

/**
 * Leads the workflow on where no technician does: behind its operations and events. Where no way is open, or a day
 * without work ends, it is tried again a little later: the server may have sent by then what is missing. To be left as
 * soon as the workflow no longer waits there.
 */
export function leadOn(store: Store, action: object): Observable<unknown> {
  return defer(() => store.dispatch(action)).pipe(retry({ delay: shortestDay }));
}
