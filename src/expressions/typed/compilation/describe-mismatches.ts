/*
 * Merges the failed attempts of all overloads of one call into a single error. Only the attempts
 * that failed at the highest argument index count, and the first of them decides the kind of
 * message. The helpers then gather the parameter names and types of the attempts that failed for
 * that same reason.
 */
import { quoteText } from '../inspection/quote-text';
import { composeMessage, joinWithOr } from '../source/compose-message';
import { ExpressionError } from '../source/expression-error';
import { SourceRange } from '../source/source-range';
import type { CallNode } from '../syntax/expression-node';
import type { FunctionParameter } from '../types/function-signature';
import { UnionType } from '../types/union-type';
import type { Mismatch } from './match-overload';

/** Parameters that a message need not name: an operator or a form has only them. */
const plainNames: ReadonlyMap<string, string> = new Map([
  ['value', ''],
  ['object', ''],
  ['list', ''],
  ['expression', ''],
  ['left', 'left value'],
  ['right', 'right value'],
  ['condition', 'condition'],
]);

/** What is wrong with a call that no overload takes: the overload that got furthest tells most. */
export function describeMismatches(mismatches: readonly Mismatch[], call: CallNode): ExpressionError {
  // Needs at least one mismatch. An index of -1, used when no argument is at fault, loses to a
  // mismatch at any argument.
  const index = Math.max(...mismatches.map((mismatch) => mismatch.index));
  const furthest = mismatches.filter((mismatch) => mismatch.index === index);
  const { reason } = furthest[0];
  // Kept as a function because the index need not point at an argument: it lies past the last one
  // when an argument is missing, and may be -1.
  const rangeOfArgument = () => call.args[index].range;
  switch (reason.kind) {
    case 'invalidArg':
    case 'internalError':
      return reason.error;
    case 'superfluousArg':
      return errorAt(rangeOfArgument, () => 'Superfluous argument.');
    case 'missingArg':
      return errorAt(
        () => placeOfNextArgument(call),
        () => describeMissing(furthest),
      );
    case 'invalidArgType':
      return errorAt(rangeOfArgument, () => describeInvalidType(furthest));
  }
}

function describeMissing(mismatches: readonly Mismatch[]): string {
  const missing = mismatches.flatMap(({ reason, parameter }) =>
    reason.kind === 'missingArg' && parameter ? [parameter] : [],
  );
  // For "min()" two overloads fail at index 0, which gives "'value1' or 'values'" and the type
  // "number or (list of number)".
  const type = UnionType.create(missing.map((parameter) => parameter.type));
  return `Missing ${describeParameters(missing) || 'argument'} of type ${type}.`;
}

function describeInvalidType(mismatches: readonly Mismatch[]): string {
  const invalid = mismatches.flatMap(({ reason, parameter }) =>
    reason.kind === 'invalidArgType' && parameter ? [{ ...reason, parameter }] : [],
  );
  const expected = UnionType.create(invalid.map((mismatch) => mismatch.expected));
  const actual = UnionType.create(invalid.map((mismatch) => mismatch.actual));
  const description = describeParameters(invalid.map(({ parameter }) => parameter));
  // The unions can fit although no single pair did, as when one overload wants a number and gets a
  // string and another the reverse. The plain sentence covers that case.
  return composeMessage([
    description && `Invalid ${description}:`,
    expected.checkAssignableFrom(actual)?.message ?? `Expected ${expected}, got ${actual}.`,
  ]);
}

function describeParameters(parameters: readonly FunctionParameter[]): string {
  const names = [...new Set(parameters.map(({ name }) => name))];
  const [name] = names;
  // A plain name is used only when all the attempts agree on it; "left" becomes "left value",
  // whereas "exponent" is quoted as an argument. An empty result leaves the message without a
  // prefix.
  if (names.length === 1 && plainNames.has(name)) return plainNames.get(name)!;
  return names.length ? `argument ${joinWithOr(names.map((name) => quoteText(name)))}` : '';
}

/** Before the closing parenthesis. */
function placeOfNextArgument({ range: { file, end } }: CallNode): SourceRange {
  // An empty range: in "pow(2)", which spans 0 to 6, it is 5 to 5.
  return new SourceRange(file, end - 1, end - 1);
}

function errorAt(range: () => SourceRange, message: () => string): ExpressionError {
  return new ExpressionError(() => ({ message: message(), rangeStack: [range()] }));
}
