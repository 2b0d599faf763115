import type { AbstractControl } from '@angular/forms';
import { parseDecimal } from '../../../core/utility/values/numbers';
import { isFunction, isPlainObject, isString } from '../../../core/utility/values/type-tests';
import type { ExpressionEvaluator } from '../../../expressions/expression-evaluator';

/** A limit as a layout gives it: a value, or an expression over the form. What doesn't read as one is no limit. */
export type Bound = unknown;

type FormValues = Readonly<Record<string, unknown>>;

export function isEvaluator(value: unknown): value is ExpressionEvaluator {
  return isPlainObject(value) && isFunction(value['evaluate']);
}

export function resolveTextBound(bound: Bound, value: unknown, values: FormValues): string | null {
  const limit = isEvaluator(bound) ? bound.evaluate({ value, values }) : bound;
  return isString(limit) ? limit : null;
}

export function resolveNumberBound(bound: Bound, value: unknown, values: FormValues): number | null {
  const limit = isEvaluator(bound) ? bound.evaluate({ value, values }) : bound;
  return isString(limit) || typeof limit === 'number' ? parseDecimal(limit) : null;
}

/** Everything that the form around a control holds, hidden and locked fields included. */
export function formValuesAround(control: AbstractControl): FormValues {
  return (control.parent?.getRawValue() as FormValues | undefined) ?? {};
}

/** The values with those of number fields as numbers, also where such a field holds a text. */
export function parseNumberFields(fields: ReadonlySet<string>, values: FormValues): FormValues {
  const texts = [...fields].filter((name) => isString(values[name]));
  const numbers = texts.map((name) => [name, parseDecimal(values[name]) ?? values[name]]);
  return { ...values, ...Object.fromEntries(numbers) };
}
