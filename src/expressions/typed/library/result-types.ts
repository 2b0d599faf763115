/*
 * Works out the result types of operators, list operations and the fallback function from the
 * types of their arguments. Boolean results are unions of a true and a false member, which carry
 * what that outcome reveals about names; impossible outcomes are left out. The narrowing helpers
 * supply this knowledge, and the functions here combine it and remove names that have no meaning
 * outside.
 */
import { inspectValue } from '../inspection/inspect-value';
import { raiseError } from '../support/assertions';
import type { ExpressionNode, TypedNode } from '../syntax/expression-node';
import type { ExpressionType } from '../types/expression-type';
import { intersect } from '../types/intersection';
import { TypeConstructors as t } from '../types/type-constructors';
import type { ValueTable } from '../types/value-table';
import {
  compareTypes,
  equalityNarrowings,
  inequalityNarrowings,
  narrowingsWhen,
  negateBooleanType,
} from './narrowings';

/** The name that a form binds: it reaches the function as a text. */
export function stringArgument(node: ExpressionNode): string {
  // Expects a literal text, as the name must be known while types are worked out. Any other node
  // raises an error.
  if (node.kind === 'primitive' && typeof node.value === 'string') return node.value;
  return raiseError(`Expected primitive node with string value, got ${inspectValue(node)}.`);
}

export function listItemType(type: ExpressionType): ExpressionType {
  if (type.kind === 'list') return type.itemType;
  // A union of lists gives the union of their item types; a type that is no list gives unknown.
  return type.kind === 'union' ? t.union(...type.members.map(listItemType)) : t.unknown;
}

export function equalityResultType(left: TypedNode, right: TypedNode): ExpressionType {
  // Types alone can settle the answer: 1 == 'a' has the type false and null == null the type true,
  // as the other member becomes never and drops out of the union.
  const comparison = compareTypes(left.type, right.type);
  return t.union(
    comparison === 'unequal' ? t.never : t.narrowingTrue(equalityNarrowings(left, right)),
    comparison === 'equal' ? t.never : t.narrowingFalse(inequalityNarrowings(left, right)),
  );
}

export function andResultType(left: TypedNode, right: TypedNode, scope: ValueTable): ExpressionType {
  return junctionResultType(left.type, right.type, t.false, scope);
}

export function orResultType(left: TypedNode, right: TypedNode, scope: ValueTable): ExpressionType {
  return junctionResultType(left.type, right.type, t.true, scope);
}

export function conditionalResultType(
  condition: TypedNode,
  ifTrue: TypedNode,
  ifFalse: TypedNode,
): ExpressionType {
  // A condition whose type is already settled leaves the type of one branch. Otherwise both count:
  // in "if not b then b else false" the first b is typed as false, so the whole is false.
  if (condition.type.is(t.true)) return ifTrue.type;
  return condition.type.is(t.false) ? ifFalse.type : t.union(ifTrue.type, ifFalse.type);
}

export function everyResultType(list: TypedNode, name: string, body: TypedNode): ExpressionType {
  // Only the true member narrows the list. A false result says that some item failed, but not
  // which one, so nothing follows for the items as a whole.
  const comparison = compareTypes(body.type, t.true);
  return t.union(
    comparison === 'unequal' ? t.never : t.narrowingTrue(knownOfList(list, name, body, true)),
    comparison === 'equal' ? t.never : t.false,
  );
}

export function anyResultType(list: TypedNode, name: string, body: TypedNode): ExpressionType {
  // Mirrors "every": here the false member narrows. If "any i in L: i == null" is false, no item
  // is null and L is a list of texts.
  const comparison = compareTypes(body.type, t.false);
  return t.union(
    comparison === 'equal' ? t.never : t.true,
    comparison === 'unequal' ? t.never : t.narrowingFalse(knownOfList(list, name, body, false)),
  );
}

export function filterResultType(list: TypedNode, name: string, body: TypedNode): ExpressionType {
  // The items take the type that the name has when the body is true, so "i != null" turns a list
  // of texts or nulls into a list of texts.
  const items = typeOfNameWhen(body, name, true).removeNarrowings(name);
  return intersect(list.type, t.list(items));
}

export function findResultType(list: TypedNode, name: string, body: TypedNode): ExpressionType {
  const item = intersect(listItemType(list.type), typeOfNameWhen(body, name, true));
  // Null joins the type because a search can end without a match.
  return t.nullable(item).removeNarrowings(name);
}

/** The first value that cannot be null ends the search. */
export function fallbackResultType(args: readonly TypedNode[]): ExpressionType {
  const types = args.map(({ type }) => type);
  // Finds the first type that does not admit null; later arguments are never reached and add
  // nothing. For a nullable text followed by '' that is the second one, and the result is a text.
  // If there is no such type, null stays in the union.
  const last = types.findIndex((type) => !t.null.is(type));
  if (last < 0) return t.union(...types);
  const reached = types.slice(0, last + 1).flatMap((type) => (type.kind === 'union' ? type.members : [type]));
  return t.union(...reached.filter(({ kind }) => kind !== 'null'));
}

/**
 * "and" when the deciding value is false, "or" when it is true: what both sides agree on, or either side with
 * the other one turned. Names that only one side knew, such as the parameter of a list operation, stay there.
 */
function junctionResultType(
  left: ExpressionType,
  right: ExpressionType,
  deciding: ExpressionType,
  scope: ValueTable,
): ExpressionType {
  // The three parts are the ways to get a result: both sides alike, or one of them opposed to the
  // deciding value. For "and", a true left with a false right gives false; turning the left type
  // makes it false as well, yet keeps what its truth revealed.
  const result = t.union(
    intersect(left, right),
    t.intersection(negateBooleanType(left), right, deciding),
    t.intersection(left, negateBooleanType(right), deciding),
  );
  return result.filterNarrowings((name, type) => {
    const known = scope.valueTypes.get(name);
    // Drops a narrowing that says no more than the scope already knows, besides names that the
    // scope lacks.
    return known !== undefined && !known.is(type);
  });
}

/** What holds of the names in the list when the body has the same outcome for all items. */
function knownOfList(list: TypedNode, name: string, body: TypedNode, outcome: boolean): ValueTable {
  // Treats the list as equal to a list of the narrowed items, which carries the finding over from
  // the item to the name of the list.
  const ofItems = equalityNarrowings(list, t.list(typeOfNameWhen(body, name, outcome)));
  return narrowingsWhen(body.type, outcome).typeIntersection(ofItems).remove(name);
}

function typeOfNameWhen(body: TypedNode, name: string, outcome: boolean): ExpressionType {
  // Unknown stands for a body that reveals nothing about the name; an intersection with it leaves
  // the other type as it was.
  return narrowingsWhen(body.type, outcome).valueTypes.get(name) ?? t.unknown;
}
