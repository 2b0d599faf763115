import { quoteText } from '../inspection/quote-text';
import type { ErrorValue } from '../source/error-value';
import { assert, raiseError } from '../support/assertions';
import type { ExpressionNode, TypedNode } from '../syntax/expression-node';
import type { ExpressionType } from './expression-type';
import type { ValueTable } from './value-table';

export interface FunctionSignature {
  /** Tells a reader of this table what the function does. */
  readonly description: string;
  readonly overloads: readonly FunctionOverload[];
}

export interface FunctionOverload {
  readonly parameters: readonly FunctionParameter[];
  readonly result: FunctionResult;
}

export interface FunctionParameter extends ParameterOptions {
  readonly name: string;
  readonly type: ExpressionType;
  readonly passAs: 'value' | 'factory';
}

interface ParameterOptions {
  /** "factory" hands the implementation a function that evaluates the argument, with more names if need be. */
  readonly passAs?: 'value' | 'factory';
  /** The names that the argument may use, from the arguments before it. */
  readonly transformScope?: (
    scope: ValueTable,
    before: readonly TypedNode[],
    args: readonly ExpressionNode[],
  ) => ValueTable | ErrorValue;
  /** What the argument must be besides the parameter's type. */
  readonly narrowType?: (
    before: readonly TypedNode[],
    args: readonly ExpressionNode[],
    scope: ValueTable,
  ) => ExpressionType | ErrorValue;
}

export interface FunctionResult extends ResultOptions {
  readonly type: ExpressionType;
}

interface ResultOptions {
  /** What more is known of the result once the arguments are. */
  readonly narrowType?: (args: readonly TypedNode[], scope: ValueTable) => ExpressionType | ErrorValue;
}

export function fnSignature(description: string, ...overloads: FunctionOverload[]): FunctionSignature {
  assert(overloads.length, 'Expected at least one overload, got none.');
  return { description, overloads };
}

/** The parameters in their order, then the result. */
export function fnOverload(...parts: [...FunctionParameter[], FunctionResult]): FunctionOverload {
  const parameters = parts.slice(0, -1) as FunctionParameter[];
  const names = parameters.map(({ name }) => name);
  const repeated = names.find((name, at) => names.indexOf(name) < at);
  if (repeated !== undefined) raiseError(`Duplicate parameter name ${quoteText(repeated)}.`);
  return { parameters, result: parts.at(-1) as FunctionResult };
}

export function fnParam(
  name: string,
  type: ExpressionType,
  options: ParameterOptions = {},
): FunctionParameter {
  return { name, type, passAs: 'value', ...options };
}

export function fnResult(type: ExpressionType, options: ResultOptions = {}): FunctionResult {
  return { type, ...options };
}
