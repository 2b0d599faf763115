/** Where in a value the printing has come to, and how many characters are left for what stands here. */
export interface Place {
  /** The containers around it: one that comes again is a circle. */
  readonly path: readonly unknown[];
  readonly budget: number;
}

export const failureMark = '<error inspecting value>';
export const iterableFailureMark = '<error inspecting iterable object>';
export const recursionMark = '<recursion>';

/** The name of the value's class and a colon; nothing for a plain record. */
export function classPrefix(value: object): string {
  const prototype = Object.getPrototypeOf(value) as object | null;
  return prototype === null || prototype === Object.prototype ? '' : `${prototype.constructor.name}: `;
}

export function isPlainList(value: unknown): value is readonly unknown[] {
  return Array.isArray(value) && Object.getPrototypeOf(value) === Array.prototype;
}

export function isIterable(value: object): value is Iterable<unknown> {
  return typeof (value as Partial<Iterable<unknown>>)[Symbol.iterator] === 'function';
}

/** An unhandled rejection counts by its reason alone. */
export function isRejectionEvent(value: object): value is PromiseRejectionEvent {
  return typeof PromiseRejectionEvent !== 'undefined' && value instanceof PromiseRejectionEvent;
}

export function oneLine(text: string): string {
  return linesOf(text).join(' ');
}

export function linesOf(text: string): string[] {
  return text.split('\n').map((line) => line.trim());
}

/** The frames of an error's stack, without the name and message that some engines put in front. */
export function stackFrames({ name, message, stack = '' }: Error): string[] {
  const head = [`${name}: ${message}`, message, name].find((text) => text && stack.startsWith(text)) ?? '';
  return linesOf(stack.slice(head.length)).filter((frame) => frame);
}

/** Adds part after part for as long as characters are left. */
export function joinWithinBudget<T>(
  parts: Iterable<T>,
  separator: string,
  budget: number,
  print: (part: T, budget: number) => string,
): string {
  let text = '';
  let isFirst = true;
  for (const part of parts) {
    const left = budget - text.length;
    if (left <= 0) break;
    text += (isFirst ? '' : separator) + print(part, left);
    isFirst = false;
  }
  return text;
}

type Operation = 'inspect' | 'toJSON' | 'serialize';

/** What an object tells of itself. */
export interface Description {
  readonly value: object;
  readonly operation: Operation;
  readonly result: unknown;
}

/** Asks the first of the operations that the object has, and that works. */
export function describeByItself(value: unknown, operations: readonly Operation[]): Description | undefined {
  if (typeof value !== 'object' || value === null || hasFormOfItsOwn(value)) return undefined;
  for (const operation of operations) {
    const describe = (value as Partial<Record<Operation, unknown>>)[operation];
    if (typeof describe !== 'function') continue;
    try {
      return { value, operation, result: describe.call(value) as unknown };
    } catch {
      // An object that cannot describe itself is printed by the rules for all others.
    }
  }
  return undefined;
}

function hasFormOfItsOwn(value: object): boolean {
  return isPlainList(value) || value instanceof Error || isRejectionEvent(value);
}
