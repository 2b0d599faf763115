import { asMeant } from '../../../core/format/typed-number';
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

/** An expression may give what stands in a plain field, as the technician writes it in the locale. */
export function resolveNumberBound(
  bound: Bound,
  value: unknown,
  readForm: ReadForm,
  locale: string,
): number | null {
  const limit = resolveBound(bound, value, readForm);
  if (!isString(limit) && typeof limit !== 'number') return null;
  return parseDecimal(isEvaluator(bound) && !bound.isConstant ? asMeant(limit, locale) : limit);
}
