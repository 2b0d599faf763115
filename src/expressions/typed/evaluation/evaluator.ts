import type { ErrorValue } from '../source/error-value';
import type { ExpressionType } from '../types/expression-type';
import type { FunctionTable } from '../types/function-table';
import { typeOfValue } from '../types/type-of-value';
import type { ValueTable } from '../types/value-table';
import type { ExpressionValue } from '../values/expression-value';
import type { FunctionImplementations, Values } from './function-implementation';

/** What an expression finds around it when it runs. */
export interface Surroundings {
  readonly valueTable: ValueTable;
  readonly functionTable: FunctionTable;
  readonly values: Values;
  readonly functions: FunctionImplementations;
}

/** A node made ready to run. Throws when it has no value, or not one of the type expected. */
export type Evaluator = (around: Surroundings, expected: ExpressionType) => ExpressionValue;

export function checkValue(expected: ExpressionType, value: ExpressionValue): ErrorValue | undefined {
  if (expected.kind === 'unknown' || expected.kind === 'any') return undefined;
  return expected.checkAssignableFrom(typeOfValue(value));
}
