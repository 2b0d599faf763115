import { inspectValue } from '../inspection/inspect-value';
import { ErrorValue } from './error-value';
import type { SourceRange } from './source-range';

interface ErrorReport {
  readonly message: string;
  /** Where it went wrong, then each place that includes the text around it, outward. */
  readonly rangeStack: readonly SourceRange[];
}

/** What is wrong with an expression, and where. */
export class ExpressionError extends ErrorValue {
  private known?: ErrorReport;

  constructor(private readonly report: () => ErrorReport) {
    super(() => this.details.message);
  }

  /** Whatever went wrong at a place of the source. An error that knows its place keeps it. */
  static fromObject(value: unknown, range: SourceRange): ExpressionError {
    if (value instanceof ExpressionError) return value;
    return new ExpressionError(() => ({ message: messageOf(value), rangeStack: [range] }));
  }

  get rangeStack(): readonly SourceRange[] {
    return this.details.rangeStack;
  }

  /** The same error, seen from a place that includes the text at fault. */
  includedAt(range: SourceRange): ExpressionError {
    return new ExpressionError(() => ({ message: this.message, rangeStack: [...this.rangeStack, range] }));
  }

  private get details(): ErrorReport {
    return (this.known ??= this.report());
  }
}

function messageOf(value: unknown): string {
  if (typeof value !== 'object' || value === null || !('message' in value)) return inspectValue(value);
  return String(value.message);
}
