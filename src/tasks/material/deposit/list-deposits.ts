import { type ArticleRow, isReturnable } from '../articles/article-row';
import type { DepositType } from '../articles/article.service';

/** The first returnable position of each deposit article that the call has, in the order of the types. */
export function listDeposits(
  depositTypes: readonly DepositType[],
  articles: readonly ArticleRow[],
): readonly ArticleRow[] {
  const returnable = articles.filter(isReturnable);
  return depositTypes.flatMap(
    ({ articleId }) => returnable.find(({ PurchaseArticle }) => PurchaseArticle?.ID === articleId) ?? [],
  );
}
