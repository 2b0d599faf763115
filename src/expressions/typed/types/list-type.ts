/*
 * Describes a list by the type of its items, and passes questions about narrowings and wording on
 * to that type.
 */
import type { ExpressionType } from './expression-type';
import { type DescriptionRecord, type DetailLevel, TypeBase } from './type-base';

export class ListType extends TypeBase {
  readonly kind = 'list';
  override readonly hasNarrowings: boolean;

  constructor(readonly itemType: ExpressionType) {
    super();
    this.hasNarrowings = itemType.hasNarrowings;
  }

  override filterNarrowings(predicate: (name: string, type: ExpressionType) => boolean): ExpressionType {
    // Without narrowings the same instance comes back, which spares a copy and keeps comparisons
    // by identity working.
    return this.hasNarrowings ? new ListType(this.itemType.filterNarrowings(predicate)) : this;
  }

  override getDescriptionRecord(detailLevel: DetailLevel): DescriptionRecord {
    const items = this.itemType.getDescription({ detailLevel, delimitation: 'autoParens' });
    return { rawDescription: `list of ${items}`, atomic: false };
  }
}
