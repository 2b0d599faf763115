/*
 * Describes records by the names and types of their properties, and words both the type itself and
 * the error for a property it lacks. The property map and the flag for narrowings are settled in
 * the constructor; the other methods read them and build new types instead of changing this one.
 * The two functions at the end work on any iterable of names or pairs, so other types can share
 * the same wording.
 */
import { quoteKey, quoteText } from '../inspection/quote-text';
import { composeMessage } from '../source/compose-message';
import { ErrorValue } from '../source/error-value';
import { suggestSimilarNames } from '../source/suggest-similar-names';
import type { ExpressionType } from './expression-type';
import { type DescriptionRecord, type DetailLevel, TypeBase } from './type-base';

/** A record with at least these properties. */
export class ObjectShapeType extends TypeBase {
  readonly kind = 'object';
  readonly properties: ReadonlyMap<string, ExpressionType>;
  override readonly hasNarrowings: boolean;

  constructor(properties: Iterable<readonly [string, ExpressionType]>) {
    super();
    // A copy of its own, so later changes to what was passed in do not reach the type. Of two
    // pairs with the same name the last one counts.
    this.properties = new Map(properties);
    this.hasNarrowings = [...this.properties.values()].some((type) => type.hasNarrowings);
  }

  override getPropertyType(name: string): ExpressionType | ErrorValue {
    return this.properties.get(name) ?? missingProperty(name, this, this.properties.keys());
  }

  override filterNarrowings(predicate: (name: string, type: ExpressionType) => boolean): ExpressionType {
    // Nothing to remove at any depth, as the flag covers nested properties too.
    if (!this.hasNarrowings) return this;
    return new ObjectShapeType(
      Array.from(this.properties, ([name, type]) => [name, type.filterNarrowings(predicate)]),
    );
  }

  override getDescriptionRecord(detailLevel: DetailLevel): DescriptionRecord {
    return { rawDescription: describeProperties(this.properties, detailLevel), atomic: true };
  }
}

export function missingProperty(
  name: string,
  type: ExpressionType,
  knownNames: Iterable<string>,
): ErrorValue {
  return new ErrorValue(() =>
    composeMessage([
      `There is no property ${quoteText(name)} on type ${type}.`,
      suggestSimilarNames(name, knownNames),
    ]),
  );
}

export function describeProperties(
  properties: Iterable<readonly [string, ExpressionType]>,
  detailLevel: DetailLevel,
): string {
  // At the minimal level the names stay and each type shrinks to "…", as in { a: …, b: … }, so
  // nested records are not written out.
  const entries = Array.from(properties, ([name, type]) => {
    const description =
      detailLevel === 'minimal' ? '…' : type.getDescription({ detailLevel, delimitation: 'plain' });
    return `${quoteKey(name)}: ${description}`;
  });
  return entries.length ? `{ ${entries.join(', ')} }` : '{}';
}
