import { evaluateNode } from './evaluation/evaluate-node';
import type { FunctionImplementations, Values } from './evaluation/function-implementation';
import { ExpressionError } from './source/expression-error';
import type { SourceRange } from './source/source-range';
import type { ExpressionNode, TypedNode } from './syntax/expression-node';
import { printNode } from './syntax/print-node';
import type { ExpressionType } from './types/expression-type';
import type { FunctionTable } from './types/function-table';
import type { ValueTable } from './types/value-table';
import type { ExpressionValue } from './values/expression-value';

export interface EvaluationContext {
  readonly values: Values;
  readonly functions: FunctionImplementations;
}

interface Compilation {
  readonly valueTable: ValueTable;
  readonly functionTable: FunctionTable;
  readonly resultType: ExpressionType;
  readonly warnings: readonly ExpressionError[];
}

/** An expression ready to run, as often as wanted. */
export class CompiledExpression {
  /** What the type check found wrong and the host lets pass. */
  readonly warnings: readonly ExpressionError[];

  constructor(
    /** Without types where the type check failed. */
    readonly node: TypedNode | ExpressionNode,
    private readonly compilation: Compilation,
  ) {
    this.warnings = compilation.warnings;
  }

  get codeRange(): SourceRange {
    return this.node.range;
  }

  /** The value, or an error value. Never throws. */
  evaluate({ values, functions }: EvaluationContext): ExpressionValue | ExpressionError {
    const { valueTable, functionTable, resultType } = this.compilation;
    try {
      return evaluateNode(this.node, valueTable, functionTable, values, functions, resultType);
    } catch (failure) {
      return ExpressionError.fromObject(failure, this.codeRange);
    }
  }

  /** The expression as source text. */
  generateCode(): string {
    return printNode(this.node);
  }
}
