/*
 * Hands a plain value back unchanged and throws for a returned error, adding the error's places to
 * its message where it has them.
 */
import { inspectValue } from '../inspection/inspect-value';
import { composeMessage } from './compose-message';
import { ErrorValue, isErrorValue } from './error-value';
import { ExpressionError } from './expression-error';

/** For callers that prefer an exception to an error value. */
export function unwrapOrThrow<T>(value: T): Exclude<T, ErrorValue> {
  if (!isErrorValue(value)) return value as Exclude<T, ErrorValue>;
  // Only an ExpressionError has places; otherwise this is false, turns into null below and leaves
  // no second line.
  const place = value instanceof ExpressionError && inspectValue({ rangeStack: value.rangeStack });
  throw new Error(composeMessage([value.message], [place || null]));
}
