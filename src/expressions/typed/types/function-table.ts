/*
 * Holds the functions an expression may call and looks up their signatures by name. The entries
 * become a map once, at construction, and lookups, iteration and the check for emptiness all read
 * that map. A failed lookup returns an error value instead of throwing.
 */
import { quoteText } from '../inspection/quote-text';
import { composeMessage } from '../source/compose-message';
import { ErrorValue } from '../source/error-value';
import { suggestSimilarNames } from '../source/suggest-similar-names';
import { type Entries, toMap } from './entries';
import type { FunctionSignature } from './function-signature';
import type { ValueTable } from './value-table';

/** The functions that an expression may call. */
export class FunctionTable implements Iterable<readonly [string, FunctionSignature]> {
  readonly functionSignatures: ReadonlyMap<string, FunctionSignature>;

  constructor(entries: Entries<FunctionSignature> = []) {
    this.functionSignatures = toMap(entries);
  }

  [Symbol.iterator](): Iterator<readonly [string, FunctionSignature]> {
    return this.functionSignatures.entries();
  }

  get empty(): boolean {
    return this.functionSignatures.size === 0;
  }

  /**
   * The table of values serves the error message alone: a name that is both a function and a value
   * is found as a function.
   */
  getFunctionSignature(name: string, values: ValueTable): FunctionSignature | ErrorValue {
    return this.functionSignatures.get(name) ?? new ErrorValue(() => this.explainMissing(name, values));
  }

  private explainMissing(name: string, values: ValueTable): string {
    // A known value gets its own explanation, since suggesting similar function names would miss
    // the mistake.
    if (values.valueTypes.has(name))
      return `${quoteText(name)} is a value. It cannot be called like a function.`;
    return composeMessage([
      `Unknown function ${quoteText(name)}.`,
      suggestSimilarNames(name, this.functionSignatures.keys()),
    ]);
  }
}
