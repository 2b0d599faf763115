import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import type { PurchasePackage } from '../../../core/entities/entity-types';
import { isMissing } from '../../../work/visits/package-stop';

/** A delivered position with its purchase, its article and the article's type. */
export interface ArticleRow extends EntityGroup {
  readonly PurchasePackage: PurchasePackage;
}

/** An article that the customer gives back, such as an empty crate. */
export function isReturnable({ ArticleType }: EntityGroup): boolean {
  return ArticleType?.CanBeReturned === true;
}

/** Delivered, or to be given back: empties come from the customer, whatever was loaded for him. */
export function isAtCustomer(article: ArticleRow): boolean {
  return isReturnable(article) || !isMissing(article.PurchasePackage);
}
