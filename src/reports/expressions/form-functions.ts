import type { FunctionImplementation } from '../../expressions/typed/evaluation/function-implementation';
import {
  standardFunctionImplementations,
  standardFunctionSignatures,
} from '../../expressions/typed/library/standard-functions';
import type { FunctionSignature } from '../../expressions/typed/types/function-signature';
import { TypeConstructors as t } from '../../expressions/typed/types/type-constructors';
import { deepEquals } from '../../expressions/typed/values/deep-equals';
import type { ExpressionValue } from '../../expressions/typed/values/expression-value';

/*
 * What the expressions of a form can do. An empty field is null, but forms also ask whether it is the empty text: here both
 * are the same.
 */

const comparison = (description: string) =>
  t.fnSignature(
    description,
    t.fnOverload(t.fnParam('left', t.unknown), t.fnParam('right', t.unknown), t.fnResult(t.boolean)),
  );

export const formFunctionSignatures: ReadonlyMap<string, FunctionSignature> = new Map([
  ...standardFunctionSignatures,
  ['operator ==', comparison('Tells whether two values are equal.')],
  ['operator !=', comparison('Tells whether two values differ.')],
]);

export function formFunctionImplementations(locale: string): ReadonlyMap<string, FunctionImplementation> {
  return new Map<string, FunctionImplementation>([
    ...standardFunctionImplementations(locale),
    ['operator ==', areEqual],
    ['operator !=', (left: ExpressionValue, right: ExpressionValue) => !areEqual(left, right)],
  ]);
}

function areEqual(left: ExpressionValue, right: ExpressionValue): boolean {
  return deepEquals(left === '' ? null : left, right === '' ? null : right);
}
