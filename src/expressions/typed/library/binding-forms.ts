/*
 * Makes expressions that bind a name: one form names a single value, the others name the items of
 * a list in turn. The type callbacks put the name into the scope in which the body is typed, and
 * the implementation hands the body a map from that same name to the actual value. The list
 * operations share one builder, which turns the body into a function of an item; their entries add
 * the types and the way to walk the list.
 */
import type { ValueFactory } from '../evaluation/function-implementation';
import type { TypedNode } from '../syntax/expression-node';
import type { ExpressionType } from '../types/expression-type';
import { TypeConstructors as t } from '../types/type-constructors';
import type { ExpressionValue } from '../values/expression-value';
import { type LibraryFunction, libraryFunction, type LibraryFunctions } from './library-function';
import {
  anyResultType,
  everyResultType,
  filterResultType,
  findResultType,
  listItemType,
  stringArgument,
} from './result-types';

const { fnSignature, fnOverload, fnParam, fnResult } = t;

type List = readonly ExpressionValue[];
type Transform = (list: List, valueFor: (item: ExpressionValue) => ExpressionValue) => ExpressionValue;

/** The forms that give a name to a value, or to each item of a list in turn. */
export const bindingForms: LibraryFunctions = {
  'with expression': libraryFunction(
    fnSignature(
      'Gives a value a name for the length of an expression.',
      fnOverload(
        fnParam('constantName', t.string),
        fnParam('constantValue', t.unknown),
        fnParam('expression', t.unknown, {
          passAs: 'factory',
          // The body is typed with the name standing for the type of the constant: in "with y = x:
          // y != null", y has the type of x.
          transformScope: (scope, [name, constant]) => scope.add(stringArgument(name), constant.type),
        }),
        fnResult(t.unknown, {
          // The name means nothing outside the form, so what the body found out about it must not
          // leave with the result type.
          narrowType: ([name, , expression]) => expression.type.removeNarrowings(stringArgument(name)),
        }),
      ),
    ),
    (name: string, constant: ExpressionValue, expression: ValueFactory) =>
      expression(new Map([[name, constant]])),
  ),
  'list operation every': listOperation(
    'Tells whether the expression is true for all items.',
    { body: t.boolean, result: t.boolean, narrow: everyResultType },
    (list, isMet) => list.every(isMet),
  ),
  'list operation any': listOperation(
    'Tells whether the expression is true for at least one item.',
    { body: t.boolean, result: t.boolean, narrow: anyResultType },
    (list, isMet) => list.some(isMet),
  ),
  'list operation filter': listOperation(
    'Gives the items for which the expression is true.',
    { body: t.boolean, result: t.list(t.unknown), narrow: filterResultType },
    (list, isMet) => list.filter(isMet),
  ),
  'list operation map': listOperation(
    'Gives the value of the expression for each item.',
    {
      body: t.unknown,
      result: t.list(t.unknown),
      // The type of the list adds nothing here, as the body alone decides what the new items are.
      narrow: (_list, name, body) => t.list(body.type.removeNarrowings(name)),
    },
    (list, valueFor) => list.map((item) => valueFor(item)),
  ),
  'list operation find': listOperation(
    'Gives the first item for which the expression is true, or null.',
    { body: t.boolean, result: t.unknown, narrow: findResultType },
    (list, isMet) => {
      // No match gives index -1 and so null, not undefined. A matching item may itself be null, so
      // a null result does not prove that nothing matched.
      const index = list.findIndex(isMet);
      return index < 0 ? null : list[index];
    },
  ),
};

interface ListOperationTypes {
  readonly body: ExpressionType;
  readonly result: ExpressionType;
  readonly narrow: (list: TypedNode, name: string, body: TypedNode) => ExpressionType;
}

function listOperation(
  description: string,
  { body, result, narrow }: ListOperationTypes,
  transform: Transform,
): LibraryFunction {
  // The body runs when the transform asks for an item, so "every", "any" and "find" leave later
  // items alone once the outcome is settled. An empty list never runs it: "every" gives true and
  // "any" gives false.
  return libraryFunction(
    fnSignature(
      description,
      fnOverload(
        fnParam('list', t.list(t.unknown)),
        fnParam('parameterName', t.string),
        fnParam('expression', body, {
          passAs: 'factory',
          // For a list of texts that may be null, the name is typed as a text or null while the
          // body is checked.
          transformScope: (scope, [list, name]) => scope.add(stringArgument(name), listItemType(list.type)),
        }),
        fnResult(result, {
          narrowType: ([list, name, expression]) => narrow(list, stringArgument(name), expression),
        }),
      ),
    ),
    (list: List, name: string, expression: ValueFactory) =>
      transform(list, (item) => expression(new Map([[name, item]]))),
  );
}
