import { CompiledExpression } from './compiled-expression';
import { typecheckNode } from './compilation/typecheck-node';
import { isErrorValue } from './source/error-value';
import { ExpressionError } from './source/expression-error';
import { SourceRange } from './source/source-range';
import type { TypedNode } from './syntax/expression-node';
import { parseExpression } from './syntax/parse-expression';
import { type Entries, toMap } from './types/entries';
import type { ExpressionType } from './types/expression-type';
import type { FunctionSignature } from './types/function-signature';
import { FunctionTable } from './types/function-table';
import { ValueTable } from './types/value-table';

export interface CompileOptions {
  readonly source: string | SourceRange;
  /** Texts that the source may include by "definitions.name". */
  readonly definitions?: Entries<string>;
  readonly valueTypes: Entries<ExpressionType>;
  readonly functionSignatures: Entries<FunctionSignature>;
  /** What the whole expression must give. */
  readonly resultType: ExpressionType;
  /** What becomes of an expression whose types do not fit: "warn" and "ignore" let it run all the same. */
  readonly typecheckErrorStrategy?: 'fail' | 'warn' | 'ignore';
}

/** Reads and checks an expression. Whatever is wrong with the source comes back as an error value. */
export function compileSource(options: CompileOptions): CompiledExpression | ExpressionError {
  try {
    return compile(options);
  } catch (failure) {
    if (!(failure instanceof RangeError)) throw failure;
    return new ExpressionError(() => ({
      message: 'The expression is nested too deeply.',
      rangeStack: [SourceRange.from(options.source)],
    }));
  }
}

function compile({
  source,
  definitions,
  valueTypes,
  functionSignatures,
  resultType,
  typecheckErrorStrategy: strategy = 'fail',
}: CompileOptions): CompiledExpression | ExpressionError {
  const parsed = parseExpression(source, definitions && toMap(definitions));
  if (isErrorValue(parsed)) return parsed;

  const valueTable = new ValueTable(valueTypes);
  const functionTable = new FunctionTable(functionSignatures);
  const typed = typecheckNode(parsed, valueTable, functionTable);
  const error = isErrorValue(typed) ? typed : checkResult(typed, resultType);
  if (error && strategy === 'fail') return error;

  return new CompiledExpression(isErrorValue(typed) ? parsed : typed, {
    valueTable,
    functionTable,
    resultType,
    warnings: error && strategy === 'warn' ? [error] : [],
  });
}

function checkResult({ type, range }: TypedNode, resultType: ExpressionType): ExpressionError | undefined {
  const error = resultType.checkAssignableFrom(type);
  return error && ExpressionError.fromObject(error, range);
}
