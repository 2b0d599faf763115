import { inspectValue } from '../inspection/inspect-value';

type Message = string | (() => string | undefined);

/** For what can only be wrong through a fault of the program. */
export function assert(condition: unknown, message?: Message): asserts condition {
  if (!condition) raiseError(textOf(message) ?? 'Assertion failed.');
}

/** An expression of its own, so that it can stand where a value is missing. */
export function raiseError(message: string): never {
  throw new Error(message);
}

/** Where all cases are dealt with: the compiler complains when one is added, this when one comes from outside. */
export function assertNever(value: never, message?: Message): never {
  raiseError(`${textOf(message) ?? 'assertNever() called.'} Value: ${inspectValue(value)}`);
}

function textOf(message: Message | undefined): string | undefined {
  return typeof message === 'function' ? message() : message;
}
