/*
 * Lays a value out over several lines when one line is too narrow for it. A value is first tried
 * on one line together with its prefix; if that is wider than allowed, its parts are printed by
 * printOverLines again, each with a deeper indent and its own attempt at one line. The prefix of
 * the first line travels down in the block, so that keys and class names count towards the width.
 */
import { printDescription, printOnOneLine } from './print-on-one-line';
import { printSimpleValue } from './print-simple-value';
import { quoteKey, quoteLines, quoteText } from './quote-text';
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
  type Place,
  recursionMark,
  stackFrames,
} from './value-parts';

interface Block extends Place {
  /** What stands before the first line, and before every other one. */
  readonly first: string;
  readonly rest: string;
  readonly width: number;
}

const step = '  ';

/** One line where the value fits on it, else its parts below each other, indented. */
export function printOverLines(value: unknown, block: Block): string {
  try {
    return print(value, block);
  } catch {
    // The prefix is kept, so that a member that fails still shows its key.
    return block.first + failureMark;
  }
}

function print(value: unknown, block: Block): string {
  const { first, rest, width, path } = block;
  if (typeof value === 'string') return printText(value, block);
  if (path.includes(value)) return first + recursionMark;
  const simple = printSimpleValue(value);
  if (simple !== undefined) return first + simple;

  // One character more than the width is enough to show that a line is too long: at width 80 the
  // attempt adds no further part once it has 81 characters.
  const place = { path, budget: Math.min(block.budget, width + 1) };
  // printDescription prints the result and needs the value on the path, so that an object that
  // returns itself ends as a circle. printOnOneLine looks for the value itself on the path and
  // would take it for a circle at once, so there it is left out.
  const described = describeByItself(value, ['toJSON', 'serialize', 'inspect']);
  const short =
    first +
    (described
      ? printDescription(described, { ...place, path: [...path, value] })
      : printOnOneLine(value, place));
  if (short.length <= width) return short;
  if (typeof value === 'symbol') return first + String(value).split('\n').join(`\n${rest}${step}`);
  const inside = { ...block, path: [...path, value] };
  return described ? printLongDescription(described, inside) : printObject(value as object, inside);
}

function printObject(value: object, block: Block): string {
  if (isPlainList(value)) return printItems(value, block);
  if (value instanceof Error) return printError(value, block);
  if (isIterable(value)) return printIterable(value, block);
  const named = { ...block, first: block.first + classPrefix(value) };
  return isRejectionEvent(value)
    ? printMembers({ reason: value.reason as unknown }, { ...named, budget: Infinity })
    : printMembers(value, named);
}

function printLongDescription({ value, operation, result }: Description, block: Block): string {
  const named = { ...block, first: block.first + classPrefix(value) };
  // A result that is no string is laid out like any other value, with the class name as part of
  // its prefix.
  if (typeof result !== 'string') return printOverLines(result, named);
  const { first } = operation === 'serialize' ? named : block;
  return first + result.split('\n').join(`\n${block.rest}${step}`);
}

function printItems(items: Iterable<unknown>, block: Block): string {
  // With an empty rest the items start after two spaces and those of an inner list after four; the
  // closing bracket goes back to rest.
  const indent = block.rest + step;
  return enclose('[', ']', block, items, (item, budget) =>
    printOverLines(item, { ...block, first: indent, rest: indent, budget }),
  );
}

function printMembers(record: object, block: Block): string {
  const indent = block.rest + step;
  // The key belongs to the prefix: for a member a at the top, two spaces, the key, the colon and a
  // space leave 75 of 80 characters.
  return enclose('{', '}', block, Object.entries(record), ([key, value], budget) =>
    printOverLines(value, { ...block, first: `${indent}${quoteKey(key)}: `, rest: indent, budget }),
  );
}

function enclose<T>(
  open: string,
  close: string,
  { first, rest, budget }: Block,
  parts: Iterable<T>,
  printPart: (part: T, budget: number) => string,
): string {
  const lines = joinWithinBudget(parts, ',\n', budget, printPart);
  return lines ? `${first}${open}\n${lines}\n${rest}${close}` : first + open + close;
}

function printIterable(value: Iterable<unknown>, block: Block): string {
  const { first } = block;
  try {
    // The copy is a plain list and is laid out as one. Its own prefix is empty because the prefix
    // and the class name already stand before it.
    return first + classPrefix(value) + printOverLines([...value], { ...block, first: '' });
  } catch {
    return first + iterableFailureMark;
  }
}

function printError(error: Error, block: Block): string {
  const further = `\n${block.rest}${step}`;
  const lines = [...error.message.split('\n'), ...stackFrames(error)];
  const text = block.first + classPrefix(error) + lines.join(further);
  if (error.cause === undefined) return text;
  return `${text}\ncaused by ${printOverLines(error.cause, { ...block, first: '' })}`;
}

function printText(text: string, block: Block): string {
  const { first, rest, width, budget } = block;
  const short = first + quoteText(text, budget);
  // A line feed past the budget would not be printed and so does not count. Without one the text
  // stays on a single line, however wide.
  if (short.length <= width || !text.slice(0, budget).includes('\n')) return short;
  // Text between backquotes continues at the very start of the next line, so this form is used
  // only when following lines have no prefix or indent.
  if (!rest) return first + quoteLines(text, budget);
  // Each piece keeps its line feed: two long lines become two quoted texts, the first ending in an
  // escaped line feed, the second on a new line after a plus sign.
  return (
    first + joinWithinBudget(text.match(/[^\n]*\n|[^\n]+/g) ?? [], `\n${rest}${step}+ `, budget, quoteText)
  );
}
