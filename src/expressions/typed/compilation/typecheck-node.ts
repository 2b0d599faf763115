/*
 * Gives each node of an expression its type by walking down the tree, and returns problems as
 * error values that end the walk of the parent too. Operators and forms are turned into calls,
 * resolved like any other call, and turned back. Resolving tries the overloads in order and checks
 * arguments by coming back here with the scope that the parameter asks for. Each typed node keeps
 * the value table it was checked with.
 */
import { isErrorValue, isNotErrorValue } from '../source/error-value';
import { ExpressionError } from '../source/expression-error';
import { memoizeWithOptions } from '../support/memoize-with-options';
import type {
  CallNode,
  ExpressionNode,
  IdentifierNode,
  IncludeNode,
  ListNode,
  TypedNode,
} from '../syntax/expression-node';
import type { ExpressionType } from '../types/expression-type';
import type { FunctionTable } from '../types/function-table';
import { intersect } from '../types/intersection';
import { TypeConstructors as t } from '../types/type-constructors';
import type { ValueTable } from '../types/value-table';
import { fromCall, toCall } from './call-desugaring';
import { describeMismatches } from './describe-mismatches';
import { matchOverload, Mismatch, type ResolvedCall } from './match-overload';

/** The node with the types of all its parts, or what does not fit. */
export function typecheckNode(
  node: ExpressionNode,
  valueTable: ValueTable,
  functionTable: FunctionTable,
): TypedNode | ExpressionError {
  switch (node.kind) {
    case 'primitive':
      return { ...node, type: t.fromValue(node.value), valueTable };
    case 'list':
      return typecheckList(node, valueTable, functionTable);
    case 'identifier':
      return typecheckIdentifier(node, valueTable, functionTable);
    case 'include':
      return typecheckInclude(node, valueTable, functionTable);
    case 'call': {
      const resolved = resolveCall(node, valueTable, functionTable);
      return isErrorValue(resolved) ? resolved : resolved.node;
    }
    // All the remaining kinds are sugar. fromCall gets the original node, so the caller sees the
    // form again and not the call made from it.
    default: {
      const resolved = resolveCall(toCall(node), valueTable, functionTable);
      return isErrorValue(resolved) ? resolved : fromCall(node, resolved.node);
    }
  }
}

/** The first overload of the function that takes the arguments, or what speaks against all of them. */
export function resolveCall(
  call: CallNode,
  valueTable: ValueTable,
  functionTable: FunctionTable,
): ResolvedCall | ExpressionError {
  // A failed lookup is about the name alone, so "lenght(x)" is marked at "lenght" and the
  // arguments are not checked at all.
  const signature = functionTable.getFunctionSignature(call.functionName, valueTable);
  if (isErrorValue(signature)) return ExpressionError.fromObject(signature, call.functionNameRange);

  // Each overload asks for the arguments; checked anew each time, nested calls would take 2 to the power of their depth.
  const typecheck = memoizeWithOptions(
    (arg: ExpressionNode, scope: ValueTable) => typecheckNode(arg, scope, functionTable),
    { maxSize: 100 },
  );
  const mismatches: Mismatch[] = [];
  // Order matters: the first match wins, and the mismatches gathered before it are dropped.
  for (const overload of signature.overloads) {
    const match = matchOverload(overload, call, valueTable, typecheck);
    if (!(match instanceof Mismatch)) return match;
    mismatches.push(match);
  }
  return describeMismatches(mismatches, call);
}

function typecheckList(
  node: ListNode,
  valueTable: ValueTable,
  functionTable: FunctionTable,
): TypedNode | ExpressionError {
  const items = node.items.map((item) => typecheckNode(item, valueTable, functionTable));
  // Of several faulty items the first in the list is reported; "[1, 2 + null]" fails with the
  // error of its second item.
  if (!items.every(isNotErrorValue)) return items.find(isErrorValue) as ExpressionError;
  const type = t.list(t.union(...items.map((item) => item.type)));
  return { ...node, items, type, valueTable };
}

function typecheckIdentifier(
  node: IdentifierNode,
  valueTable: ValueTable,
  functionTable: FunctionTable,
): TypedNode | ExpressionError {
  // Also the source of the complaint about a function used as a value, as in "length" without
  // parentheses.
  const type = valueTable.getValueType(node.name, functionTable);
  if (isErrorValue(type)) return ExpressionError.fromObject(type, node.range);
  // Only a type that lies wholly within the truth values is narrowed; "true or null" stays as it
  // is.
  return {
    ...node,
    type: type.is(t.boolean) ? intersect(type, knownWhenTested(node.name)) : type,
    valueTable,
  };
}

/** A truth value tells of itself: where "b" holds, b is true. */
function knownWhenTested(name: string): ExpressionType {
  // The two halves cover both outcomes: a true result tells that the name has the type "true", a
  // false one that it has the type "false".
  return t.union(t.narrowingTrue([[name, t.true]]), t.narrowingFalse([[name, t.false]]));
}

/** A definition sees the names that hold where it is included. */
function typecheckInclude(
  node: IncludeNode,
  valueTable: ValueTable,
  functionTable: FunctionTable,
): TypedNode | ExpressionError {
  const definition = typecheckNode(node.definition, valueTable, functionTable);
  // Adds the place of use behind the place of the fault, so a fault in nested definitions can be
  // followed outwards.
  if (isErrorValue(definition)) return definition.includedAt(node.range);
  return { ...node, definition, type: definition.type, valueTable };
}
