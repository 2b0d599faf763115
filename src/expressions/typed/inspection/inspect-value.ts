import { printOverLines } from './print-over-lines';
import { printOnOneLine } from './print-on-one-line';

export interface InspectOptions {
  readonly layout?: 'singleLine' | 'multiLine';
  readonly firstLinePrefix?: string;
  readonly restLinesPrefix?: string;
  /** The widest line, prefix included, that the layout over several lines leaves whole. */
  readonly desiredWidth?: number;
  /** Null for no limit. */
  readonly maxLength?: number | null;
}

/** Any value as a text of bounded length, as messages show it: a text stands in single quotes. Never fails. */
export function inspectValue(
  value: unknown,
  {
    layout = 'multiLine',
    firstLinePrefix = '',
    restLinesPrefix = '',
    desiredWidth = 80,
    maxLength = 10_000,
  }: InspectOptions = {},
): string {
  const budget = maxLength ?? Infinity;
  const text =
    layout === 'singleLine'
      ? printOnOneLine(value, { path: [], budget })
      : printOverLines(value, {
          path: [],
          budget,
          width: desiredWidth,
          first: firstLinePrefix,
          rest: restLinesPrefix,
        });
  return text.length > budget ? `${text.slice(0, budget - 1)}…` : text;
}
