/*
 * Writes primitive values as source text that parses back to the same text; lists, objects and
 * numbers that are not finite raise an error.
 */
import { inspectValue } from '../inspection/inspect-value';
import { raiseError } from '../support/assertions';

const escapes: ReadonlyMap<string, string> = new Map([
  ['\\', '\\\\'],
  ['\t', '\\t'],
  ['\n', '\\n'],
  ['\r', '\\r'],
]);

/**
 * Avoids exponents and group separators: 1e21 is written with all its zeros, and 1e-7 as
 * 0.0000001.
 */
const plainDecimals = new Intl.NumberFormat('en-US', { useGrouping: false, maximumFractionDigits: 20 });

/** A text, a number, true, false or null as the language reads it back. */
export function formatPrimitive(value: unknown): string {
  switch (typeof value) {
    case 'string':
      return formatText(value);
    case 'number':
      if (!Number.isFinite(value)) raiseError(`Expected finite number, got ${inspectValue(value)}.`);
      return plainDecimals.format(value);
    case 'boolean':
      return String(value);
  }
  return value === null ? 'null' : raiseError(`Expected primitive value, got ${inspectValue(value)}.`);
}

/** Between the quotes that need fewer escapes inside. */
function formatText(text: string): string {
  // On a tie the single quote wins; "it's" has one single quote and no double one, so it gets
  // double quotes.
  const quote = text.split("'").length > text.split('"').length ? '"' : "'";

  // Backslashes are doubled before the quotes are escaped, or the backslash added to a quote would
  // be doubled too. With the u flag only lone surrogates match, so an emoji stays whole.
  const escaped = text
    .replace(/[\\\0-\x1f\x7f-\x9f]|\p{Surrogate}/gu, escape)
    .replaceAll(quote, `\\${quote}`);
  return quote + escaped + quote;
}

function escape(character: string): string {
  return escapes.get(character) ?? `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`;
}
