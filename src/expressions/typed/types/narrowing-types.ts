import type { ExpressionType } from './expression-type';
import { describeProperties } from './object-shape-type';
import { type DescriptionRecord, type DetailLevel, TypeBase } from './type-base';
import type { ValueTable } from './value-table';

/**
 * One of the two truth values. Its narrowings say what else holds when an expression gives it: where
 * "x != null" is true, x is a text.
 */
abstract class NarrowingType extends TypeBase {
  abstract override readonly kind: 'true' | 'false';
  readonly narrowings: ValueTable;
  override readonly hasNarrowings: boolean;

  constructor(narrowings: ValueTable) {
    super();
    this.narrowings = narrowings.withoutNarrowings();
    this.hasNarrowings = !narrowings.empty;
  }

  override getDescriptionRecord(detailLevel: DetailLevel): DescriptionRecord {
    if (detailLevel !== 'fullWithInternals' || !this.hasNarrowings)
      return super.getDescriptionRecord(detailLevel);
    const narrowed = describeProperties(this.narrowings, detailLevel);
    return { rawDescription: `${this.kind} narrowing ${narrowed}`, atomic: false };
  }
}

export class TrueType extends NarrowingType {
  readonly kind = 'true';

  override filterNarrowings(predicate: (name: string, type: ExpressionType) => boolean): ExpressionType {
    return this.hasNarrowings ? new TrueType(this.narrowings.filter(predicate)) : this;
  }
}

export class FalseType extends NarrowingType {
  readonly kind = 'false';

  override filterNarrowings(predicate: (name: string, type: ExpressionType) => boolean): ExpressionType {
    return this.hasNarrowings ? new FalseType(this.narrowings.filter(predicate)) : this;
  }
}
