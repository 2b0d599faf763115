/*
 * Runs a call: it evaluates the arguments, chooses an overload by their values, hands them to the
 * host's implementation and checks the result against the type that the chosen overload gives.
 * Arguments that some overload wants as factories are held back until the choice is made.
 */
import { quoteText } from '../inspection/quote-text';
import { ExpressionError } from '../source/expression-error';
import type { SourceRange } from '../source/source-range';
import type { CallNode } from '../syntax/expression-node';
import { basicTypes } from '../types/basic-types';
import type { FunctionParameter } from '../types/function-signature';
import { anyPlaceholderValue, type ExpressionValue } from '../values/expression-value';
import { checkValue, type Evaluator, type Surroundings } from './evaluator';
import type { FunctionImplementation, ValueFactory } from './function-implementation';
import { OverloadChoice } from './overload-choice';

type Argument = ExpressionValue | ValueFactory;

/** The values of the arguments choose the overload, also where the type check had chosen one or had failed. */
export function prepareCall(call: CallNode, args: readonly Evaluator[]): Evaluator {
  const { functionName, range } = call;
  let choice: OverloadChoice | undefined;
  return (around) => {
    const { valueTable, functionTable, functions } = around;
    // The choice lasts from run to run so that its remembered overload can be used again; another
    // function table needs a new one.
    if (choice?.functionTable !== functionTable) choice = new OverloadChoice(call, valueTable, functionTable);
    const { onDemand } = choice;
    // No parameter type is known before the choice, hence unknown. A placeholder stands in for an
    // argument that is held back.
    const values = args.map((evaluate, index) =>
      onDemand?.has(index) ? anyPlaceholderValue : evaluate(around, basicTypes.unknown),
    );
    const { overload, node } = choice.choose(values);

    const implementation = functions.get(functionName);
    if (!implementation) throw new Error(`Missing function implementation for ${quoteText(functionName)}.`);
    const given = onDemand
      ? overload.parameters.map((parameter, index) =>
          toArgument(parameter, values[index], args[index], around),
        )
      : values;
    const result = run(implementation, given, range);
    const error = checkValue(node.type, result);
    if (!error) return result;
    throw new Error(
      `Function implementation for ${quoteText(functionName)} returned invalid result. ${error.message}`,
    );
  };
}

function toArgument(
  { passAs, type }: FunctionParameter,
  value: ExpressionValue | typeof anyPlaceholderValue,
  evaluate: Evaluator,
  around: Surroundings,
): Argument {
  // Another overload may take this position as a factory while the chosen one wants a value; the
  // argument is then evaluated only now, against the parameter's type.
  if (passAs === 'value') return value === anyPlaceholderValue ? evaluate(around, type) : value;
  return (bindings) => {
    if (!bindings) return evaluate(around, type);
    // Bindings come last and so win: with x = 1 around the call and x = 2 in the bindings, the
    // argument sees 2.
    return evaluate({ ...around, values: new Map([...around.values, ...bindings]) }, type);
  };
}

function run(
  implementation: FunctionImplementation,
  args: readonly unknown[],
  range: SourceRange,
): ExpressionValue {
  try {
    return implementation(...(args as never[]));
  } catch (failure) {
    throw ExpressionError.fromObject(failure, range);
  }
}
