/*
 * Prints any value on a single line, walking into lists, records, errors and iterables by calling
 * printOnOneLine again for their parts. The path of containers grows with the depth, and the
 * budget for the next part shrinks with the text already written. As each part has its own catch,
 * a failing one is replaced by a mark while the rest still prints.
 */
import { printSimpleValue } from './print-simple-value';
import { quoteKey, quoteText } from './quote-text';
import {
  classPrefix,
  describeByItself,
  type Description,
  failureMark,
  isIterable,
  isPlainList,
  isRejectionEvent,
  iterableFailureMark,
  joinWithinBudget,
  oneLine,
  type Place,
  recursionMark,
  stackFrames,
} from './value-parts';

export function printOnOneLine(value: unknown, place: Place): string {
  try {
    return print(value, place);
  } catch {
    return failureMark;
  }
}

export function printDescription({ value, operation, result }: Description, place: Place): string {
  if (typeof result !== 'string') return classPrefix(value) + printOnOneLine(result, place);
  // Of the string results only that of serialize gets the class name in front, and none is quoted.
  return (operation === 'serialize' ? classPrefix(value) : '') + oneLine(result);
}

function print(value: unknown, place: Place): string {
  if (typeof value === 'string') return quoteText(value, place.budget);
  if (typeof value === 'symbol') return oneLine(String(value));
  // Only the containers around the value count, so an object that stands twice side by side prints
  // twice.
  if (place.path.includes(value)) return recursionMark;
  return printSimpleValue(value) ?? printObject(value as object, place);
}

function printObject(value: object, { path, budget }: Place): string {
  const inside = { path: [...path, value], budget };
  if (isPlainList(value)) return printItems(value, inside);
  if (value instanceof Error) return printError(value, inside);
  // The reason is picked out by hand because it is a getter on the prototype, which Object.entries
  // would not list.
  if (isRejectionEvent(value)) {
    return (
      classPrefix(value) + printMembers({ reason: value.reason as unknown }, { ...inside, budget: Infinity })
    );
  }
  const described = describeByItself(value, ['inspect', 'toJSON', 'serialize']);
  if (described) return printDescription(described, inside);
  if (isIterable(value)) return printIterable(value, inside);
  return classPrefix(value) + printMembers(value, inside);
}

function printItems(items: Iterable<unknown>, { path, budget }: Place): string {
  // The budget decides only whether another part may start; the last part and the brackets can go
  // past it, and inspectValue cuts the final text.
  return `[${joinWithinBudget(items, ', ', budget, (item, left) => printOnOneLine(item, { path, budget: left }))}]`;
}

function printMembers(record: object, { path, budget }: Place): string {
  const members = joinWithinBudget(
    Object.entries(record),
    ', ',
    budget,
    ([key, value], left) => `${quoteKey(key)}: ${printOnOneLine(value, { path, budget: left })}`,
  );
  return members ? `{ ${members} }` : '{}';
}

function printError(error: Error, place: Place): string {
  const text = [`${classPrefix(error)}${oneLine(error.message)}`, ...stackFrames(error)].join(' ');
  // Only undefined counts as no cause, so null is printed. The error is already on the path, which
  // ends a circle of causes.
  return error.cause === undefined ? text : `${text} caused by ${printOnOneLine(error.cause, place)}`;
}

function printIterable(value: Iterable<unknown>, place: Place): string {
  try {
    // The spread runs the value's own iterator, whose failure gets a mark that tells it from other
    // failures.
    return classPrefix(value) + printItems([...value], place);
  } catch {
    return iterableFailureMark;
  }
}
