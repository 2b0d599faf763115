/*
 * Checks one call against one overload and gives either the typed call or the first thing that
 * does not fit. Parameters are matched from left to right, each with the typed arguments before it
 * at hand, so their order must not change. The index in a mismatch tells how far the overload got,
 * which the error message for the whole call relies on. The result type is worked out last, from
 * all the typed arguments.
 */
import { isErrorValue } from '../source/error-value';
import { ExpressionError } from '../source/expression-error';
import type { SourceRange } from '../source/source-range';
import type { CallNode, ExpressionNode, TypedNode, Typing } from '../syntax/expression-node';
import { basicTypes } from '../types/basic-types';
import type { ExpressionType } from '../types/expression-type';
import type { FunctionOverload, FunctionParameter } from '../types/function-signature';
import { intersect } from '../types/intersection';
import type { ValueTable } from '../types/value-table';

export type TypedCall = CallNode<TypedNode> & Typing;

export interface ResolvedCall {
  readonly overload: FunctionOverload;
  readonly node: TypedCall;
}

type Reason =
  | { readonly kind: 'superfluousArg' }
  | { readonly kind: 'missingArg'; readonly expected: ExpressionType }
  | { readonly kind: 'invalidArgType'; readonly expected: ExpressionType; readonly actual: ExpressionType }
  | { readonly kind: 'invalidArg' | 'internalError'; readonly error: ExpressionError };

/** Why an overload does not take the arguments of a call. */
export class Mismatch {
  constructor(
    /** The argument at fault; -1 when it is none of them. */
    readonly index: number,
    readonly reason: Reason,
    readonly parameter?: FunctionParameter,
  ) {}
}

/**
 * Handed in by the caller, so that several overloads can share one cache of checked arguments.
 */
type Typecheck = (node: ExpressionNode, valueTable: ValueTable) => TypedNode | ExpressionError;

/** Tries the arguments one after the other: each may tell the next what it knows of the values. */
export function matchOverload(
  overload: FunctionOverload,
  call: CallNode,
  valueTable: ValueTable,
  typecheck: Typecheck,
): ResolvedCall | Mismatch {
  const { parameters, result } = overload;
  const args: TypedNode[] = [];
  // Runs over the parameters, not the arguments, so that a call with too few is stopped at the
  // first parameter left without one.
  for (const [index, parameter] of parameters.entries()) {
    const arg = matchArgument(parameter, index, args, call, valueTable, typecheck);
    if (arg instanceof Mismatch) return arg;
    args.push(arg);
  }
  // Here args.length is the number of parameters, and so the index of the first argument too many:
  // 1 in "round(1, 2)".
  if (call.args.length > args.length) return new Mismatch(args.length, { kind: 'superfluousArg' });

  const narrowed = result.narrowType?.(args, valueTable);
  if (isErrorValue(narrowed)) {
    return new Mismatch(-1, {
      kind: 'internalError',
      error: ExpressionError.fromObject(narrowed, call.range),
    });
  }
  // Intersecting keeps the declared result type in force; narrowing can only add to what it says.
  const type = narrowed ? intersect(narrowed, result.type) : result.type;
  return { overload, node: { ...call, args, type, valueTable } };
}

function matchArgument(
  parameter: FunctionParameter,
  index: number,
  before: readonly TypedNode[],
  { args, range }: CallNode,
  valueTable: ValueTable,
  typecheck: Typecheck,
): TypedNode | Mismatch {
  const arg = args.at(index);
  // An error without an argument to point at is placed on the whole call.
  const invalid = (error: unknown, place: SourceRange = arg?.range ?? range) =>
    new Mismatch(index, { kind: 'invalidArg', error: ExpressionError.fromObject(error, place) }, parameter);

  // The argument may be checked in another scope than the call itself. That is how the right side
  // of "x != null and length(x) > 0" can know that x is not null.
  const scope = parameter.transformScope?.(valueTable, before, args) ?? valueTable;
  if (isErrorValue(scope)) return invalid(scope);
  // Without narrowing, "unknown" leaves the declared type as it is in the intersection.
  const narrowed = parameter.narrowType?.(before, args, scope) ?? basicTypes.unknown;
  if (isErrorValue(narrowed)) return invalid(narrowed);

  const expected = intersect(parameter.type, narrowed);
  // Must come before the type check, which needs a node, and after the narrowing, which supplies
  // the expected type.
  if (!arg) return new Mismatch(index, { kind: 'missingArg', expected }, parameter);
  const typed = typecheck(arg, scope);
  if (isErrorValue(typed)) return invalid(typed);
  if (typed.type.is(expected)) return typed;
  return new Mismatch(index, { kind: 'invalidArgType', expected, actual: typed.type }, parameter);
}
