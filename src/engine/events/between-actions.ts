import { asapScheduler, type MonoTypeOperatorFunction, observeOn } from 'rxjs';

/**
 * Passes values on when no action is under way. The store puts off what is dispatched during an action: of two events
 * that happen by the same change, the second would still see the state before the first.
 */
export function betweenActions<Value>(): MonoTypeOperatorFunction<Value> {
  return observeOn(asapScheduler);
}
