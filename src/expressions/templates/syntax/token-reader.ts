import type { Token } from './template-tokens';

/** The text is no template: it has a token where the language knows none such. */
export class UnexpectedToken extends Error {}

/** Reads tokens one after the other; nothing is passed over unless asked for, blanks included. */
export class TokenReader {
  private at = 0;

  constructor(private readonly tokens: readonly Token[]) {}

  get atEnd(): boolean {
    return this.at === this.tokens.length;
  }

  /** The type of the next token, or of one further on. */
  peek(ahead = 0): string | undefined {
    return this.tokens[this.at + ahead]?.type;
  }

  take(): Token {
    if (this.atEnd) throw new UnexpectedToken();
    return this.tokens[this.at++];
  }

  accept(...types: readonly string[]): Token | undefined {
    return types.includes(this.peek()!) ? this.take() : undefined;
  }

  expect(...types: readonly string[]): Token {
    const token = this.accept(...types);
    if (!token) throw new UnexpectedToken();
    return token;
  }

  skipBlanks(): void {
    this.accept('blanks');
  }

  /** Takes a token that may stand behind blanks; where there is none, the blanks stay too. */
  acceptPastBlanks(...types: readonly string[]): Token | undefined {
    return this.acceptAfterBlanks(...types) ?? this.accept(...types);
  }

  /** Takes a token only where blanks stand before it. */
  acceptAfterBlanks(...types: readonly string[]): Token | undefined {
    if (this.peek() !== 'blanks' || !types.includes(this.peek(1)!)) return undefined;
    this.take();
    return this.take();
  }
}
