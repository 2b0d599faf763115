/*
 * Offers arithmetic on single numbers and on lists of them. Small builders pair a description and
 * a computation with the matching signature, so that an entry is mostly a name and a Math
 * function. Sums go through the shared add helper, and the mean is built on the sum.
 */
import { add, withoutBinaryRest } from '../../../core/utility/values/numbers';
import { inspectValue } from '../inspection/inspect-value';
import { raiseError } from '../support/assertions';
import { TypeConstructors as t } from '../types/type-constructors';
import { type LibraryFunction, libraryFunction, type LibraryFunctions } from './library-function';

const { fnSignature, fnOverload, fnParam, fnResult } = t;

/**
 * Math.round takes halves towards positive infinity, so -2.5 gives -2 and 2.5 gives 3. The mean of
 * an empty list is 0 / 0 and therefore NaN, not an error.
 */
export const numberFunctions: LibraryFunctions = {
  number: libraryFunction(
    fnSignature(
      'Reads a text such as "-0.5" as a number; a number stays as it is.',
      fnOverload(fnParam('value', t.union(t.string, t.number)), fnResult(t.number)),
    ),
    readNumber,
  ),
  round: ofNumber('Gives the nearest whole number; halves go up.', Math.round),
  trunc: ofNumber('Leaves out the fraction of a number.', Math.trunc),
  floor: ofNumber('Gives the next lower whole number.', Math.floor),
  ceil: ofNumber('Gives the next higher whole number.', Math.ceil),
  abs: ofNumber('Gives a number without its sign.', Math.abs),
  sqrt: ofNumber('Gives the square root of a number.', Math.sqrt),
  pow: libraryFunction(
    fnSignature(
      'Raises the base to the power of the exponent.',
      fnOverload(fnParam('base', t.number), fnParam('exponent', t.number), fnResult(t.number)),
    ),
    Math.pow,
  ),
  min: extreme('Gives the smallest number.', Math.min, Infinity),
  max: extreme('Gives the greatest number.', Math.max, -Infinity),
  sum: ofNumbers('Adds up the numbers of a list.', sum),
  average: ofNumbers('Gives the mean of the numbers of a list.', (values) =>
    withoutBinaryRest(sum(values) / values.length),
  ),
};

function readNumber(value: string | number): number {
  if (typeof value === 'number') return value;
  // Checks the whole text first, because Number alone would also take forms such as '1e3' or ' 7
  // '. A comma, as in '1,5', fails here and raises the error.
  if (/^-?\d+(?:\.\d+)?$/.test(value)) return Number(value);
  return raiseError(
    `Expected a number or a string containing a neutral-locale number; got ${inspectValue(value)}.`,
  );
}

function ofNumber(description: string, compute: (value: number) => number): LibraryFunction {
  return libraryFunction(
    fnSignature(description, fnOverload(fnParam('value', t.number), fnResult(t.number))),
    compute,
  );
}

function ofNumbers(description: string, compute: (values: readonly number[]) => number): LibraryFunction {
  return libraryFunction(
    fnSignature(description, fnOverload(fnParam('values', t.list(t.number)), fnResult(t.number))),
    compute,
  );
}

function extreme(
  description: string,
  choose: (a: number, b: number) => number,
  ofNone: number,
): LibraryFunction {
  // The type of the first argument tells the two overloads apart. The arrow function in the
  // reduction passes on just two numbers; handing over Math.max itself would also give it the
  // index and the array, and the result for [1, 3, 2] would be NaN. An empty list gives the start
  // value, Infinity for the minimum and -Infinity for the maximum.
  return libraryFunction(
    fnSignature(
      description,
      fnOverload(fnParam('value1', t.number), fnParam('value2', t.number), fnResult(t.number)),
      fnOverload(fnParam('values', t.list(t.number)), fnResult(t.number)),
    ),
    (first: number | readonly number[], second: number) =>
      typeof first === 'number' ? choose(first, second) : first.reduce((a, b) => choose(a, b), ofNone),
  );
}

function sum(values: readonly number[]): number {
  // Starting at 0 gives an empty list the sum 0. Adding through the helper keeps binary remainders
  // out: 10.1, 20.2 and -30.2 make 0.1.
  return values.reduce((total, value) => add(total, value), 0);
}
