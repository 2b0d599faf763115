/*
 * Maps the operators of the language to signatures and implementations, in the same form as named
 * functions. Most entries come from builders for arithmetic and comparison, while the logical ones
 * also work out narrowings, so that one operand can be typed by what another has shown. Operands
 * that may not be needed arrive as factories, and the implementation calls them once the first
 * operand has decided.
 */
import { add } from '../../../core/utility/values/numbers';
import type { FunctionImplementation, ValueFactory } from '../evaluation/function-implementation';
import type { ExpressionType } from '../types/expression-type';
import type { FunctionParameter } from '../types/function-signature';
import { TypeConstructors as t } from '../types/type-constructors';
import { deepEquals } from '../values/deep-equals';
import type { ExpressionValue } from '../values/expression-value';
import { formatValue } from '../values/format-value';
import { type LibraryFunction, libraryFunction, type LibraryFunctions } from './library-function';
import { narrowingsWhen, negateBooleanType } from './narrowings';
import { accessProperty } from './property-access';
import { andResultType, conditionalResultType, equalityResultType, orResultType } from './result-types';

const { fnSignature, fnOverload, fnParam, fnResult } = t;

/** What stands behind the signs and words of the language. */
export const operators: LibraryFunctions = {
  'property access': accessProperty,
  'unary operator not': libraryFunction(
    fnSignature(
      'Turns true into false and false into true.',
      fnOverload(
        fnParam('value', t.boolean),
        fnResult(t.boolean, { narrowType: ([value]) => negateBooleanType(value.type) }),
      ),
    ),
    (value: boolean) => !value,
  ),
  'unary operator -': libraryFunction(
    fnSignature('Negates a number.', fnOverload(fnParam('value', t.number), fnResult(t.number))),
    (value: number) => -value,
  ),
  'operator *': arithmetic('Multiplies two numbers.', (left, right) => left * right),
  'operator /': arithmetic('Divides the left number by the right one.', (left, right) => left / right),
  'operator %': arithmetic(
    'Gives what a division leaves over, with the sign of the left number.',
    (left, right) => left % right,
  ),
  'operator +': {
    signature: fnSignature(
      'Adds two numbers, or appends any value to a text as the user reads it.',
      fnOverload(...operands(t.number), fnResult(t.number)),
      fnOverload(fnParam('left', t.string), fnParam('right', t.unknown), fnResult(t.string)),
    ),
    // Built without the helper because the result depends on the locale. Two numbers are added;
    // any other pair is formatted on both sides and joined, so 'Total: ' + 1000.5 ends in 1,000.5
    // for en-US and in 1.000,5 for de.
    implement: (locale) => (left: string | number, right: ExpressionValue) =>
      typeof left === 'number' && typeof right === 'number'
        ? add(left, right)
        : formatValue(left, locale) + formatValue(right, locale),
  },
  'operator -': arithmetic('Subtracts the right number from the left one.', (left, right) =>
    add(left, -right),
  ),
  'operator <': comparison('Tells whether the left value is less.', (left, right) => left < right),
  'operator <=': comparison(
    'Tells whether the left value is less or the same.',
    (left, right) => left <= right,
  ),
  'operator >': comparison('Tells whether the left value is greater.', (left, right) => left > right),
  'operator >=': comparison(
    'Tells whether the left value is greater or the same.',
    (left, right) => left >= right,
  ),
  'operator ==': libraryFunction(
    fnSignature(
      'Tells whether two values are equal, lists and objects with all they hold.',
      fnOverload(
        ...operands(t.unknown),
        fnResult(t.boolean, { narrowType: ([left, right]) => equalityResultType(left, right) }),
      ),
    ),
    deepEquals,
  ),
  'operator !=': libraryFunction(
    fnSignature(
      'Tells whether two values differ.',
      fnOverload(
        ...operands(t.unknown),
        fnResult(t.boolean, {
          // Turning the type of the equality swaps true and false but keeps what each one knows.
          // For "x != null" with a text that may be null, true then says that x is a text, and
          // false that it is null.
          narrowType: ([left, right]) => negateBooleanType(equalityResultType(left, right)),
        }),
      ),
    ),
    (left: ExpressionValue, right: ExpressionValue) => !deepEquals(left, right),
  ),
  'operator and': libraryFunction(
    fnSignature(
      'Tells whether both sides are true. Looks at the right one only when the left one is.',
      fnOverload(
        fnParam('left', t.boolean),
        onDemand('right', t.boolean, true),
        fnResult(t.boolean, { narrowType: ([left, right], scope) => andResultType(left, right, scope) }),
      ),
    ),
    (left: boolean, right: ValueFactory) => left && right(),
  ),
  'operator or': libraryFunction(
    fnSignature(
      'Tells whether one side is true. Looks at the right one only when the left one is not.',
      fnOverload(
        fnParam('left', t.boolean),
        onDemand('right', t.boolean, false),
        fnResult(t.boolean, { narrowType: ([left, right], scope) => orResultType(left, right, scope) }),
      ),
    ),
    (left: boolean, right: ValueFactory) => left || right(),
  ),
  'if-then-else expression': libraryFunction(
    fnSignature(
      'Gives one value when the condition is true, and the other when it is false.',
      fnOverload(
        fnParam('condition', t.boolean),
        onDemand('trueValue', t.unknown, true),
        onDemand('falseValue', t.unknown, false),
        fnResult(t.unknown, {
          // The branches were already typed under their own outcome of the condition, so their
          // types can be joined as they are.
          narrowType: ([condition, ifTrue, ifFalse]) => conditionalResultType(condition, ifTrue, ifFalse),
        }),
      ),
    ),
    (condition: boolean, ifTrue: ValueFactory, ifFalse: ValueFactory) => (condition ? ifTrue() : ifFalse()),
  ),
};

/**
 * Gives a tuple to spread into an overload, so that the two sides have the same type and the same
 * names wherever it is used.
 */
function operands(type: ExpressionType): [FunctionParameter, FunctionParameter] {
  return [fnParam('left', type), fnParam('right', type)];
}

/**
 * Results follow JavaScript numbers and raise nothing: 1 / 0 is Infinity, 0 / 0 is NaN, and -7 % 3
 * is -1.
 */
function arithmetic(description: string, compute: (left: number, right: number) => number): LibraryFunction {
  return libraryFunction(
    fnSignature(description, fnOverload(...operands(t.number), fnResult(t.number))),
    compute,
  );
}

/**
 * Takes two numbers or two texts, never one of each, since either overload uses one type for both
 * sides. Texts compare by their character codes and not by the rules of a language: 'B' is less
 * than 'a', and 'a' is less than 'ab'.
 */
function comparison(
  description: string,
  compare: <T extends string | number>(left: T, right: T) => boolean,
): LibraryFunction {
  const signature = fnSignature(
    description,
    fnOverload(...operands(t.number), fnResult(t.boolean)),
    fnOverload(...operands(t.string), fnResult(t.boolean)),
  );
  // The cast drops the rule that both operands share a type; from here on the two overloads alone
  // express it.
  return libraryFunction(signature, compare as FunctionImplementation);
}

/** An argument that only one outcome of the first one needs, and that may rely on it. */
function onDemand(name: string, type: ExpressionType, outcome: boolean): FunctionParameter {
  // As a factory, the argument is evaluated when the implementation calls it. An error that would
  // arise while it runs therefore stays away if the first operand settles the result.
  return fnParam(name, type, {
    passAs: 'factory',
    // In "x != null and y", y is typed in a scope where x is known not to be null. For "or" the
    // outcome is false: after "x == null or", x is not null either. The intersection adds this to
    // what the scope already knows.
    transformScope: (scope, [condition]) => scope.typeIntersection(narrowingsWhen(condition.type, outcome)),
  });
}
