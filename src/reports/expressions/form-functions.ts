import { asMeant } from '../../core/format/typed-number';
import { isFilled } from '../../expressions/conditions/is-filled';
import { isInOrder, type Order } from '../../expressions/conditions/is-in-order';
import type { FunctionImplementation } from '../../expressions/typed/evaluation/function-implementation';
import {
  standardFunctionImplementations,
  standardFunctionSignatures,
} from '../../expressions/typed/library/standard-functions';
import { raiseError } from '../../expressions/typed/support/assertions';
import type { FunctionSignature } from '../../expressions/typed/types/function-signature';
import { TypeConstructors as t } from '../../expressions/typed/types/type-constructors';
import { deepEquals } from '../../expressions/typed/values/deep-equals';
import type { ExpressionValue } from '../../expressions/typed/values/expression-value';

/*
 * What the expressions of a form can do. Whoever compares a field with null asks whether it is filled in. A field that
 * isn't holds undefined, and so does one that the form lacks: neither is an unticked box.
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
  ['operator <', comparison('Tells whether the left value is less.')],
  ['operator <=', comparison('Tells whether the left value is less or the same.')],
  ['operator >', comparison('Tells whether the left value is greater.')],
  ['operator >=', comparison('Tells whether the left value is greater or the same.')],
  [
    'property access',
    t.fnSignature(
      'Gives the value of a property of an object, if it has that.',
      t.fnOverload(t.fnParam('object', t.object([])), t.fnParam('propertyName', t.string), t.fnResult(t.any)),
    ),
  ],
]);

/** @param officeTexts those of the call: a server writes its numbers in one way alone */
export function formFunctionImplementations(
  locale: string,
  officeTexts: ReadonlySet<unknown>,
): ReadonlyMap<string, FunctionImplementation> {
  // Plain fields hold their numbers as the technician writes them, until then as the call has given them.
  const read = (value: ExpressionValue) => (officeTexts.has(value) ? value : asMeant(value, locale));
  return new Map<string, FunctionImplementation>([
    ...standardFunctionImplementations(locale),
    ['operator ==', areEqual],
    ['operator !=', (left: ExpressionValue, right: ExpressionValue) => !areEqual(left, right)],
    ...orders.map((order) => [`operator ${order}`, isMet(order, read)] as const),
  ]);
}

const orders: readonly Order[] = ['<', '<=', '>', '>='];

function areEqual(left: ExpressionValue, right: ExpressionValue): boolean {
  if (left === null || right === null) return !isFilled(left) && !isFilled(right);
  return deepEquals(left === '' ? undefined : left, right === '' ? undefined : right);
}

/** An empty field is neither greater nor less than anything. */
function isMet(order: Order, read: (value: ExpressionValue) => ExpressionValue) {
  return (left: ExpressionValue, right: ExpressionValue): boolean => {
    if (!isFilled(left) || !isFilled(right)) return false;
    return (
      isInOrder(read(left), order, read(right)) ?? raiseError('A word and a number can not be compared.')
    );
  };
}
