import {
  distinctUntilChanged,
  EMPTY,
  filter,
  type MonoTypeOperatorFunction,
  type Observable,
  type OperatorFunction,
  switchMap,
} from 'rxjs';
import { isTruthy } from '../values/type-tests';

type Truthy<T> = Exclude<T, null | undefined | false | 0 | ''>;

export function filterTruthy<T>(): OperatorFunction<T, Truthy<T>> {
  return filter((value): value is Truthy<T> => isTruthy(value));
}

/** Lets the source pass while the latest truth value is true, and subscribes it anew each time it turns true. */
export function activeWhile<T>(isActive: Observable<boolean>): MonoTypeOperatorFunction<T> {
  return (source) =>
    isActive.pipe(
      distinctUntilChanged(),
      switchMap((active) => (active ? source : EMPTY)),
    );
}
