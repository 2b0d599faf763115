/*
 * Defines a function of two to five values that gives the first one that is not null, or null if
 * there is none; 0 and false count as values.
 */
import { TypeConstructors as t } from '../types/type-constructors';
import type { ExpressionValue } from '../values/expression-value';
import { libraryFunction } from './library-function';
import { fallbackResultType } from './result-types';

export const fallback = libraryFunction(
  t.fnSignature('Gives the first value that is not null.', ...[2, 3, 4, 5].map(ofValues)),
  (...values: readonly ExpressionValue[]) => values.find((value) => value != null) ?? null,
);

function ofValues(count: number) {
  // Numbers the names from 1: a count of 2 gives value1 and value2.
  const parameters = Array.from({ length: count }, (_, at) => t.fnParam(`value${at + 1}`, t.unknown));
  return t.fnOverload(...parameters, t.fnResult(t.unknown, { narrowType: fallbackResultType }));
}
