import { quoteText } from '../inspection/quote-text';
import { ErrorValue } from '../source/error-value';
import { checkAssignable } from './assignability';
import type { ExpressionType } from './expression-type';

export type DetailLevel = 'full' | 'minimal' | 'fullWithInternals';

export interface DescriptionRecord {
  readonly rawDescription: string;
  /** Whether the text can stand inside a longer one without parentheses. */
  readonly atomic: boolean;
}

interface DescriptionOptions {
  readonly detailLevel?: DetailLevel | 'auto';
  readonly delimitation: 'plain' | 'quoted' | 'autoParens';
}

/** The longest description that stands in a message with all its details. */
const longestFullDescription = 50;

/** What all kinds of types have in common. */
export abstract class TypeBase {
  abstract readonly kind: ExpressionType['kind'];

  /** Whether the type, or one inside it, tells something of other values: see `NarrowingType`. */
  readonly hasNarrowings: boolean = false;

  getDescription({ detailLevel = 'auto', delimitation }: DescriptionOptions): string {
    const { rawDescription, atomic } =
      detailLevel === 'auto' ? this.getShortDescription() : this.getDescriptionRecord(detailLevel);
    if (delimitation === 'quoted') return quoteText(rawDescription);
    return delimitation === 'plain' || atomic ? rawDescription : `(${rawDescription})`;
  }

  /** Nothing when every value of the source type fits this one, else what speaks against it. */
  checkAssignableFrom(this: ExpressionType, source: ExpressionType): ErrorValue | undefined {
    return checkAssignable(this, source);
  }

  /** Whether this type fits the other one. */
  is(this: ExpressionType, other: ExpressionType): boolean {
    return !checkAssignable(other, this);
  }

  getPropertyType(_name: string): ExpressionType | ErrorValue {
    return new ErrorValue(() => `Cannot access properties on type ${this}.`);
  }

  /** The type with only those narrowings, at every depth, that pass. */
  filterNarrowings(
    this: ExpressionType,
    _predicate: (name: string, type: ExpressionType) => boolean,
  ): ExpressionType {
    return this;
  }

  removeNarrowings(this: ExpressionType, name: string): ExpressionType {
    return this.filterNarrowings((narrowed) => narrowed !== name);
  }

  getDescriptionRecord(_detailLevel: DetailLevel): DescriptionRecord {
    return { rawDescription: this.kind, atomic: true };
  }

  /** As messages name the type. */
  toString(): string {
    return this.getDescription({ delimitation: 'quoted' });
  }

  inspect(): string {
    return this.getDescription({ detailLevel: 'fullWithInternals', delimitation: 'quoted' });
  }

  private getShortDescription(): DescriptionRecord {
    const full = this.getDescriptionRecord('full');
    return full.rawDescription.length > longestFullDescription ? this.getDescriptionRecord('minimal') : full;
  }
}

export function isExpressionType(value: unknown): value is ExpressionType {
  return value instanceof TypeBase;
}
