/*
 * Compiles and evaluates expressions for the tests against one fixed set of names, types and
 * values. A source goes through compilation with the standard function signatures, then through
 * evaluation with their implementations for a locale. Errors of evaluation come back as their
 * message, so a test can compare a text in either case.
 */
import type { CompiledExpression } from './compiled-expression';
import { type CompileOptions, compileSource } from './compile-source';
import { standardFunctionImplementations, standardFunctionSignatures } from './library/standard-functions';
import { isErrorValue } from './source/error-value';
import type { ExpressionError } from './source/expression-error';
import { TypeConstructors as t } from './types/type-constructors';
import type { ExpressionValue } from './values/expression-value';

/** Names that the expressions of the tests may use: texts that may be null, and a truth value. */
export const valueTypes = {
  x: t.nullable(t.string),
  b: t.boolean,
  L: t.list(t.nullable(t.string)),
  a: t.object({ b: t.nullable(t.string) }),
};

/**
 * Must stay in step with the types above, since expressions are compiled against those and
 * evaluated with these.
 */
const values = new Map<string, ExpressionValue>([
  ['x', 'abc'],
  ['b', true],
  ['L', ['a', null]],
  ['a', { b: null }],
]);

/**
 * The options are spread last, so a test can replace any default, the value types included.
 */
export function compile(source: string, options: Partial<CompileOptions> = {}) {
  return compileSource({
    source,
    valueTypes,
    functionSignatures: standardFunctionSignatures,
    resultType: t.any,
    ...options,
  });
}

/** The value, or the message of what went wrong. */
export function run(source: string, locale = 'en-US'): unknown {
  const expression = compile(source);
  if (isErrorValue(expression)) return expression.message;
  return evaluate(expression, { locale });
}

/**
 * Throws when given a compile error, so that a test which expects a value does not pass over it;
 * "run" checks for that error first and returns its message instead.
 */
export function evaluate(
  expression: CompiledExpression | ExpressionError,
  {
    locale = 'en-US',
    bound = {},
  }: { locale?: string; bound?: Readonly<Record<string, ExpressionValue>> } = {},
): unknown {
  if (isErrorValue(expression)) throw new Error(expression.message);
  // Bound names come after the defaults and win over them when a name is in both.
  const result = expression.evaluate({
    values: new Map([...values, ...Object.entries(bound)]),
    functions: standardFunctionImplementations(locale),
  });
  return isErrorValue(result) ? result.message : result;
}
