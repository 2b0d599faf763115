/*
 * Words the message for a text that does not parse and finds the range to point at. What was found
 * comes from the rejected token, from the end of the text when there is none, or from the first
 * unreadable piece when the tokenizer gave up. What was expected is added when the list is short
 * enough to help.
 */
import { quoteText } from '../inspection/quote-text';
import { joinWithOr } from '../source/compose-message';
import { SourceRange } from '../source/source-range';
import type { SyntaxFailure, Terminal } from './parse-tokens';
import { reservedWords } from './reserved-words';
import type { Token } from './tokenize';

interface Finding {
  /** None for a character that cannot be shown. */
  readonly actual?: string;
  readonly range: SourceRange;
}

/** A longer list of what could stand there helps nobody. */
const mostExpectations = 5;

const displayNames: ReadonlyMap<string, string> = new Map([
  ['stringStart', 'string'],
  ['char', 'string character'],
  ['stringEnd', 'closing quotes'],
]);

const characterNames: ReadonlyMap<string, string> = new Map([
  ['\0', 'null'],
  ['\b', 'backspace'],
  ['\t', 'tab'],
  ['\n', 'line feed'],
  ['\v', 'vertical tab'],
  ['\f', 'form feed'],
  ['\r', 'carriage return'],
  ['\x7f', 'delete'],
]);

export function describeSyntaxError(
  { rejected, expected }: SyntaxFailure,
  codeRange: SourceRange,
): { message: string; range: SourceRange } {
  const { actual, range } = findActual(rejected, codeRange);
  // Counts every waiting rule, so a terminal that two rules wait for counts twice.
  const isShort = expected.length > 0 && expected.length <= mostExpectations;
  const expectation = isShort && `Expected ${joinWithOr(expected.map(describeTerminal))}`;
  if (expectation) return { message: actual ? `${expectation}, got ${actual}.` : `${expectation}.`, range };
  return { message: actual ? `Unexpected ${actual}.` : 'Syntax error.', range };
}

export function tokenKindDisplayName(kind: string): string {
  return displayNames.get(kind) ?? kind;
}

function describeTerminal(terminal: Terminal): string {
  return 'literal' in terminal ? quoteText(terminal.literal) : tokenKindDisplayName(terminal.type);
}

function findActual(token: Token | undefined, codeRange: SourceRange): Finding {
  if (!token) return { actual: 'end of expression', range: codeRange.getEndRange() };
  const { type, text, range } = token;
  if (type === 'lexerError') return findUnreadable(text, range);
  // The tokenizer gives a keyword its own word as the type, so "then" has the type "then", while
  // an ordinary name has the type "identifier".
  const isReserved = (reservedWords as readonly string[]).includes(type);
  return { actual: isReserved ? `keyword ${quoteText(text)}` : quoteText(text), range };
}

/** The rest of the text is no token; what it begins with is to blame: a word, or else a character. */
function findUnreadable(rest: string, { file, start }: SourceRange): Finding {
  // Takes a whole run such as "1.5.3" or "007" instead of its first digit. The "u" flag keeps a
  // character outside the basic plane in one piece. A leading backslash matches neither branch and
  // leaves the piece empty.
  const [piece = ''] = /^(?:[\w$.]+|[^\\])/u.exec(rest) ?? [];
  // An empty piece still marks one character, so that the range has something to show.
  const range = new SourceRange(file, start, start + (piece.length || 1));
  return piece ? { actual: describePiece(piece), range } : { range };
}

function describePiece(piece: string): string {
  const name = characterNames.get(piece);
  if (!name) return quoteText(piece);
  // A tab has the code 9, which becomes "0009" and gives "tab character (U+0009)".
  const code = piece.charCodeAt(0).toString(16).toUpperCase().padStart(4, '0');
  return `${name} character (U+${code})`;
}
