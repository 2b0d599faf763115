import { assert } from '../support/assertions';

export interface SourceFile {
  readonly name?: string;
  readonly code: string;
}

interface Position {
  readonly line: number;
  readonly column: number;
}

/** How much of a line an excerpt shows on each side of its range. */
const contextLength = 20;
const longestExcerpt = 40;

/** A stretch of an expression's source text. */
export class SourceRange {
  readonly file: SourceFile;
  private position?: Position;

  constructor(
    source: string | SourceFile,
    readonly start = 0,
    readonly end = (typeof source === 'string' ? source : source.code).length,
  ) {
    this.file = typeof source === 'string' ? { code: source } : source;
    const { length } = this.file.code;
    assert(start <= end, () => `End (${end}) cannot be before start (${start}).`);
    assert(start >= 0 && start <= length, () => `Start (${start}) is out of bounds.`);
    assert(end >= 0 && end <= length, () => `End (${end}) is out of bounds.`);
  }

  static from(source: string | SourceFile | SourceRange): SourceRange {
    return source instanceof SourceRange ? source : new SourceRange(source);
  }

  get code(): string {
    return this.file.code.slice(this.start, this.end);
  }

  get length(): number {
    return this.end - this.start;
  }

  get line(): number {
    return this.lineAndColumn.line;
  }

  get column(): number {
    return this.lineAndColumn.column;
  }

  get lineAndColumn(): Position {
    return (this.position ??= this.locateStart());
  }

  /** The stretch from the first of both to the end of the last; a range of another text adds nothing. */
  mergeWith(other: SourceRange): SourceRange {
    const { file } = this;
    const isSameFile =
      file === other.file || (file.name === other.file.name && file.code === other.file.code);
    if (!isSameFile) return this;
    return new SourceRange(file, Math.min(this.start, other.start), Math.max(this.end, other.end));
  }

  getStartRange(): SourceRange {
    return new SourceRange(this.file, this.start, this.start);
  }

  getEndRange(): SourceRange {
    return new SourceRange(this.file, this.end, this.end);
  }

  /** An excerpt with the range underlined; a long range, or one over several lines, by itself. */
  toString(): string {
    const location = `(${this.filePrefix}line ${this.line} column ${this.column})`;
    if (this.length > longestExcerpt || this.code.includes('\n')) {
      return `${this.code.replaceAll('\r', '␍').replaceAll('\n', '␤')} ${location}`;
    }
    const { text, offset } = this.excerptBefore();
    const line = text + this.code + this.excerptAfter();
    return `${line}\n${' '.repeat(offset)}${'^'.repeat(this.length || 1)}\n${location}`;
  }

  inspect(): string {
    const end = this.getEndRange();
    return `${this.filePrefix}${this.line}:${this.column}-${end.line}:${end.column}`;
  }

  private get filePrefix(): string {
    return this.file.name ? `${this.file.name} ` : '';
  }

  private locateStart(): Position {
    const before = this.file.code.slice(0, this.start);
    return { line: before.split('\n').length, column: this.start - before.lastIndexOf('\n') };
  }

  /** Where a line begins within reach, it is shown whole, with the lines up to the range. */
  private excerptBefore(): { text: string; offset: number } {
    const { code } = this.file;
    const reached = Math.max(0, this.start - contextLength);
    const lineFeed = code.lastIndexOf('\n', this.start - 1);
    const reachesLineFeed = this.start > 0 && lineFeed >= reached;
    const begin = reachesLineFeed ? code.slice(0, reached).lastIndexOf('\n') + 1 : reached;
    const text = code.slice(begin, this.start);
    if (reachesLineFeed) return { text, offset: this.start - lineFeed - 1 };
    const isCut = begin > 0 && code[begin - 1] !== '\n';
    return isCut ? { text: `…${text}`, offset: text.length + 1 } : { text, offset: text.length };
  }

  private excerptAfter(): string {
    const [line] = this.file.code.slice(this.end).split(/[\r\n]/, 1);
    return line.length > contextLength ? `${line.slice(0, contextLength)}…` : line;
  }
}
