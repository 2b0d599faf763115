import { asapScheduler, auditTime, type MonoTypeOperatorFunction } from 'rxjs';

/**
 * For whoever changes records, or decides something, because others have changed: passes on what holds as soon as no
 * action is under way. The store tells of a change in the middle of its action. Whatever is dispatched there waits, so
 * that the old state is read back behind it, and of values that are read together some are still the old ones.
 */
export function betweenActions<Value>(): MonoTypeOperatorFunction<Value> {
  return auditTime(0, asapScheduler);
}
