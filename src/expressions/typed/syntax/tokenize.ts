import moo from 'moo';
import { SourceRange } from '../source/source-range';
import type { ExpressionNode } from './expression-node';
import { reservedWords } from './reserved-words';

/** What the actions of the grammar need to know of the parse that they belong to. */
export interface ParseContext {
  readonly codeRange: SourceRange;
  /** The expression behind a name. Throws an `ExpressionError`. */
  readonly getDefinition: (name: string, range: SourceRange) => ExpressionNode;
}

/** One word or sign of an expression, in place in the source. */
export interface Token {
  readonly type: string;
  readonly text: string;
  /** The text, or the character that an escape stands for. */
  readonly value: string;
  readonly range: SourceRange;
  readonly context: ParseContext;
}

const escapedCharacters: ReadonlyMap<string, string> = new Map([
  ['t', '\t'],
  ['n', '\n'],
  ['r', '\r'],
]);

const lexer = moo.states({
  main: {
    whitespace: / +/,
    identifier: {
      match: /[A-Za-z_$][\w$]*/,
      type: moo.keywords(Object.fromEntries(reservedWords.map((word) => [word, word]))),
    },
    stringStart: [
      { match: '"', next: 'doubleQuotedString' },
      { match: "'", next: 'singleQuotedString' },
    ],
    // "007", "1.5.3" and "1e5" are no numbers, and no two tokens either.
    number: /(?:0|[1-9]\d*)(?:\.\d+)?(?![\w.])/,
    plus: '+',
    minus: '-',
    mul: '*',
    div: '/',
    mod: '%',
    ge: '>=',
    gt: '>',
    le: '<=',
    lt: '<',
    eq: '==',
    assignment: '=',
    ne: '!=',
    bang: '!',
    period: '.',
    comma: ',',
    colon: ':',
    leftBracket: '[',
    rightBracket: ']',
    leftParenthesis: '(',
    rightParenthesis: ')',
    lexerError: moo.error,
  },
  doubleQuotedString: insideQuotes('"'),
  singleQuotedString: insideQuotes("'"),
});

/** All tokens of the source. What is none makes a last one of the kind "lexerError". */
export function tokenize(context: ParseContext): Token[] {
  const { file, start, code } = context.codeRange;
  return Array.from(lexer.reset(code), ({ type = '', text, value, offset }) => {
    const from = start + offset;
    return { type, text, value, range: new SourceRange(file, from, from + text.length), context };
  }).filter(({ type }) => type !== 'whitespace');
}

function insideQuotes(quote: string): moo.Rules {
  return {
    stringEnd: { match: quote, next: 'main' },
    char: {
      match: new RegExp(`[^${quote}\\\\\\0-\\x1f\\x7f-\\x9f]|\\\\(?:[tnr${quote}/\\\\]|u[\\dA-Fa-f]{4})`),
      value: readCharacter,
    },
    lexerError: moo.error,
  };
}

function readCharacter(text: string): string {
  if (text.length === 1) return text;
  if (text.length > 2) return String.fromCharCode(Number.parseInt(text.slice(2), 16));
  return escapedCharacters.get(text[1]) ?? text[1];
}
