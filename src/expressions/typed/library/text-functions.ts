/*
 * Builds the table of text functions that is spread into the standard functions. Each entry pairs
 * a signature, which declares the accepted arguments and the result, with the code that computes
 * it. Entries that take one text, or two texts and give a boolean, mostly come from two small
 * helpers; the others spell out their overloads. Where a name also works on lists, one
 * implementation serves both kinds of value.
 */
import type { FunctionImplementation } from '../evaluation/function-implementation';
import type { ExpressionType } from '../types/expression-type';
import { TypeConstructors as t } from '../types/type-constructors';
import { deepEquals } from '../values/deep-equals';
import type { ExpressionValue } from '../values/expression-value';
import { formatValue } from '../values/format-value';
import { type LibraryFunction, libraryFunction, type LibraryFunctions } from './library-function';

const { fnSignature, fnOverload, fnParam, fnResult } = t;
/**
 * Must be set before the table below: ofText and ofTwoTexts are hoisted, but they read this
 * constant while the table is being built.
 */
const value = fnParam('value', t.string);
/**
 * Items may be of any type, since length only counts them and contains compares them with
 * deepEquals.
 */
const list = fnParam('value', t.list(t.unknown));

/** Functions of texts, and those of lists that share their names. */
export const textFunctions: LibraryFunctions = {
  format: {
    signature: fnSignature(
      'Gives any value as a text in the language of the user.',
      fnOverload(fnParam('value', t.unknown), fnResult(t.string)),
    ),
    // Written without libraryFunction because the result depends on the locale: the outer function
    // takes it once, and the inner one keeps it for every later call.
    implement: (locale) => (any: ExpressionValue) => formatValue(any, locale),
  },
  toJson: libraryFunction(
    fnSignature('Gives any value as JSON.', fnOverload(fnParam('value', t.unknown), fnResult(t.string))),
    (any: ExpressionValue) => JSON.stringify(any ?? null),
  ),
  length: libraryFunction(
    fnSignature(
      'Counts the characters of a text or the items of a list.',
      fnOverload(value, fnResult(t.number)),
      fnOverload(list, fnResult(t.number)),
    ),
    ({ length }: string | readonly ExpressionValue[]) => length,
  ),
  toLowerCase: ofText('Gives a text in small letters.', t.string, (text) => text.toLowerCase()),
  toUpperCase: ofText('Gives a text in capital letters.', t.string, (text) => text.toUpperCase()),
  trim: ofText('Leaves out the white space at both ends of a text.', t.string, (text) => text.trim()),
  substring: libraryFunction(
    fnSignature(
      'Gives the part of a text from one index up to another, or to its end.',
      fnOverload(value, fnParam('startIndex', t.number), fnResult(t.string)),
      fnOverload(value, fnParam('startIndex', t.number), fnParam('endIndex', t.number), fnResult(t.string)),
    ),
    (text: string, start: number, end?: number) => text.substring(start, end),
  ),
  startsWith: ofTwoTexts('Tells whether a text begins with another one.', 'substring', (text, part) =>
    text.startsWith(part),
  ),
  endsWith: ofTwoTexts('Tells whether a text ends with another one.', 'substring', (text, part) =>
    text.endsWith(part),
  ),
  contains: libraryFunction(
    fnSignature(
      'Tells whether a text holds another one, or a list an item.',
      fnOverload(value, fnParam('substring', t.string), fnResult(t.boolean)),
      fnOverload(list, fnParam('item', t.unknown), fnResult(t.boolean)),
    ),
    (whole: string | readonly ExpressionValue[], part: ExpressionValue) =>
      typeof whole === 'string'
        ? whole.includes(part as string)
        : whole.some((item) => deepEquals(item, part)),
  ),
  matches: ofTwoTexts(
    'Tells whether a text fits a pattern in which "?" stands for one character and "*" for any number.',
    'pattern',
    (text, pattern) => wildcardPattern(pattern).test(text),
  ),
  matchesRegex: libraryFunction(
    fnSignature(
      'Tells whether a regular expression finds something in a text.',
      fnOverload(value, fnParam('pattern', t.string), fnResult(t.boolean)),
      fnOverload(value, fnParam('pattern', t.string), fnParam('flags', t.string), fnResult(t.boolean)),
    ),
    (text: string, pattern: string, flags?: string) => new RegExp(pattern, flags).test(text),
  ),
};

/**
 * The result type goes into the signature only; nothing here compares it with what compute gives
 * back.
 */
function ofText(
  description: string,
  result: ExpressionType,
  compute: (text: string) => string,
): LibraryFunction {
  return libraryFunction(fnSignature(description, fnOverload(value, fnResult(result))), compute);
}

function ofTwoTexts(
  description: string,
  nameOfSecond: string,
  test: (text: string, second: string) => boolean,
): LibraryFunction {
  // The cast hides that test takes only strings, so test relies on getting arguments that fit this
  // signature.
  return libraryFunction(
    fnSignature(description, fnOverload(value, fnParam(nameOfSecond, t.string), fnResult(t.boolean))),
    test as FunctionImplementation,
  );
}

function wildcardPattern(pattern: string): RegExp {
  // Escaping comes first, or the dots put in for the wildcards would be escaped too; "*" and "?"
  // are not in the escaped set, so they survive it. "a.b**?" becomes "a\.b**?", then "a\.b.*?",
  // then "a\.b.*.". A run of stars gives a single ".*", which fits the same texts with less
  // backtracking.
  const source = pattern
    .replace(/[\\^$.|+()[\]{}]/g, '\\$&')
    .replace(/\*+/g, '.*')
    .replaceAll('?', '.');
  // The anchors make the pattern cover the whole text: "b" does not fit "abc", and an empty
  // pattern fits only an empty text.
  return new RegExp(`^${source}$`);
}
