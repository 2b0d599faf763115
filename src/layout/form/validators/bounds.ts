import { parseDecimal } from '../../../core/utility/values/numbers';
import { isFunction, isPlainObject, isString } from '../../../core/utility/values/type-tests';
import type { ExpressionEvaluator, FormEvaluationContext } from '../../../expressions/expression-evaluator';

/** A limit as a layout gives it: a value, or an expression over the form. What doesn't read as one is no limit. */
export type Bound = unknown;

/** What an expression may look at when it belongs to the given value. */
export type ReadForm = (value: unknown) => FormEvaluationContext;

export function isEvaluator(value: unknown): value is ExpressionEvaluator {
  return isPlainObject(value) && isFunction(value['evaluate']);
}

export function resolveBound(bound: Bound, value: unknown, readForm: ReadForm): unknown {
  return isEvaluator(bound) ? bound.evaluate(readForm(value)) : bound;
}

export function resolveTextBound(bound: Bound, value: unknown, readForm: ReadForm): string | null {
  const limit = resolveBound(bound, value, readForm);
  return isString(limit) ? limit : null;
}

export function resolveNumberBound(bound: Bound, value: unknown, readForm: ReadForm): number | null {
  const limit = resolveBound(bound, value, readForm);
  return isString(limit) || typeof limit === 'number' ? parseDecimal(limit) : null;
}
