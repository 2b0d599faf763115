/*
 * Maps names to types and keeps one rule: narrowings inside those types speak only of names in the
 * same table. The constructor enforces it, and since each change goes through a new table, the
 * rule holds after every one. Narrowing types carry such tables in turn, which are joined when
 * either case may hold and intersected when both do.
 */
import { quoteText } from '../inspection/quote-text';
import { composeMessage } from '../source/compose-message';
import { ErrorValue } from '../source/error-value';
import { suggestSimilarNames } from '../source/suggest-similar-names';
import { type Entries, toMap } from './entries';
import type { ExpressionType } from './expression-type';
import type { FunctionTable } from './function-table';
import { intersect } from './intersection';
import { UnionType } from './union-type';

type Predicate = (name: string, type: ExpressionType) => boolean;

/** The names that an expression may use, with their types. Also holds what is known of them in one case. */
export class ValueTable implements Iterable<readonly [string, ExpressionType]> {
  readonly valueTypes: ReadonlyMap<string, ExpressionType>;

  constructor(entries: Entries<ExpressionType> = []) {
    const types = toMap(entries);
    const isHere: Predicate = (name) => types.has(name);
    // Without `b` in the table, a `true` that narrows `b` becomes a bare `true`.
    this.valueTypes = new Map(Array.from(types, ([name, type]) => [name, type.filterNarrowings(isHere)]));
  }

  [Symbol.iterator](): Iterator<readonly [string, ExpressionType]> {
    return this.valueTypes.entries();
  }

  get empty(): boolean {
    return this.valueTypes.size === 0;
  }

  getValueType(name: string, functions: FunctionTable): ExpressionType | ErrorValue {
    // The message is passed as a function, so the search for similar names can wait until the text
    // is needed.
    return this.valueTypes.get(name) ?? new ErrorValue(() => this.explainMissing(name, functions));
  }

  /** A name that is there already moves to the end. */
  add(name: string, type: ExpressionType): ValueTable {
    // Removing the name first also drops what the other types tell of it, which was about the old
    // value and needn't hold for the new one.
    return new ValueTable([...this.remove(name), [name, type]]);
  }

  filter(predicate: Predicate): ValueTable {
    return new ValueTable([...this].filter(([name, type]) => predicate(name, type)));
  }

  remove(name: string): ValueTable {
    return this.filter((other) => other !== name);
  }

  withoutNarrowings(): ValueTable {
    // Returning the same table spares a copy when there is nothing to strip.
    if (![...this.valueTypes.values()].some((type) => type.hasNarrowings)) return this;
    return new ValueTable(
      Array.from(this, ([name, type]) => [name, type.filterNarrowings(() => false)] as const),
    );
  }

  /** What is known of a value if one of both tables holds, whichever. */
  typeUnion(other: ValueTable): ValueTable {
    return new ValueTable(
      [...this].flatMap(([name, type]) => {
        const otherType = other.valueTypes.get(name);
        // A name that one table lacks is left out, since that case tells nothing of it: `{ x:
        // string, y: number }` and `{ x: null }` give `{ x: string or null }`.
        return otherType ? [[name, UnionType.create([type, otherType])] as const] : [];
      }),
    );
  }

  /** What is known of a value if both tables hold. */
  typeIntersection(other: ValueTable): ValueTable {
    // An empty table tells nothing, so the other one is already the answer.
    if (this.empty) return other;
    if (other.empty) return this;
    const types = new Map(this);
    for (const [name, type] of other) {
      const known = types.get(name);
      // Unlike in `typeUnion`, a name known to just one table stays. If both know it, both must
      // hold: `string or null` and `string or number` leave `string`.
      types.set(name, known ? intersect(known, type) : type);
    }
    return new ValueTable(types);
  }

  private explainMissing(name: string, functions: FunctionTable): string {
    if (functions.functionSignatures.has(name)) {
      return `${quoteText(name)} is a function, not a value. Are you missing parentheses?`;
    }
    return composeMessage([
      `Unknown value ${quoteText(name)}.`,
      suggestSimilarNames(name, this.valueTypes.keys()),
    ]);
  }
}
