import nearley from 'nearley';
import type { ExpressionNode } from './expression-node';
import rules from './expression.generated';
import type { Token } from './tokenize';

/** A word or sign by its text, or any token of a kind. */
export type Terminal = { readonly literal: string } | { readonly type: string };

export interface SyntaxFailure {
  /** The token that does not fit; none when the text ends too early. */
  readonly rejected?: Token;
  /** What could stand there, once for each rule that waits for it. */
  readonly expected: readonly Terminal[];
}

interface ChartColumn {
  readonly scannable: readonly { readonly rule: nearley.Rule; readonly dot: number }[];
}

const grammar = nearley.Grammar.fromCompiled(rules as unknown as nearley.CompiledRules);

class ChartParser extends nearley.Parser {
  declare private readonly table: readonly ChartColumn[];

  get expected(): Terminal[] {
    return this.table[this.current].scannable.map(({ rule, dot }) => rule.symbols[dot] as Terminal);
  }

  /** Keeps the library from writing its long report, which nobody reads. */
  reportError(): string {
    return '';
  }
}

export function parseTokens(tokens: readonly Token[]): ExpressionNode | SyntaxFailure {
  const parser = new ChartParser(grammar, { lexer: readInOrder(tokens) });
  try {
    parser.feed('');
  } catch (failure) {
    if (!isRejection(failure)) throw failure;
    return { rejected: failure.token, expected: parser.expected };
  }
  const trees = parser.results as ExpressionNode[];
  if (trees.length > 1) throw new Error('Ambiguous grammar detected.');
  return trees[0] ?? { expected: parser.expected };
}

function readInOrder(tokens: readonly Token[]): nearley.Lexer {
  const iterator = tokens.values();
  return {
    next: () => iterator.next().value,
    reset: () => {},
    save: () => ({}),
    formatError: () => '',
  };
}

function isRejection(failure: unknown): failure is Error & { readonly token: Token } {
  return failure instanceof Error && 'token' in failure;
}
