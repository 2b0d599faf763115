import type { ResolvedCall } from '../compilation/match-overload';
import { resolveCall } from '../compilation/typecheck-node';
import { isErrorValue } from '../source/error-value';
import { ExpressionError } from '../source/expression-error';
import type { CallNode, PrimitiveValue } from '../syntax/expression-node';
import type { ExpressionType } from '../types/expression-type';
import type { FunctionTable } from '../types/function-table';
import { typeOfValue } from '../types/type-of-value';
import type { ValueTable } from '../types/value-table';

/** Chooses an overload by the values of the arguments, and remembers it: the next ones are mostly alike. */
export class OverloadChoice {
  private types: readonly ExpressionType[] = [];
  private resolved?: ResolvedCall;

  /** Arguments that some overload evaluates only when it needs them, so that their values cannot choose. */
  readonly onDemand?: ReadonlySet<number>;

  constructor(
    private readonly call: CallNode,
    private readonly valueTable: ValueTable,
    readonly functionTable: FunctionTable,
  ) {
    const signature = functionTable.getFunctionSignature(call.functionName, valueTable);
    if (isErrorValue(signature)) throw ExpressionError.fromObject(signature, call.functionNameRange);
    const onDemand = signature.overloads.flatMap(({ parameters }) =>
      parameters.flatMap(({ passAs }, index) => (passAs === 'factory' ? [index] : [])),
    );
    if (onDemand.length) this.onDemand = new Set(onDemand);
  }

  /** Throws an `ExpressionError` when no overload takes the values. */
  choose(values: readonly unknown[]): ResolvedCall {
    if (this.resolved && haveTypes(values, this.types)) return this.resolved;
    const resolved = resolveCall(this.callWith(values), this.valueTable, this.functionTable);
    if (isErrorValue(resolved)) throw resolved;
    this.types = resolved.node.args.map(({ type }) => type);
    return (this.resolved = resolved);
  }

  private callWith(values: readonly unknown[]): CallNode {
    const args = this.call.args.map(({ range }, index) => ({
      kind: 'primitive' as const,
      range,
      value: values[index] as PrimitiveValue,
    }));
    return { ...this.call, args };
  }
}

/** Lists and records count as new each time: to compare their types would take as long as to choose again. */
function haveTypes(values: readonly unknown[], types: readonly ExpressionType[]): boolean {
  return values.every(
    (value, index) => (typeof value !== 'object' || value === null) && typeOfValue(value) === types[index],
  );
}
