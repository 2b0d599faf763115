import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { combineLatest, map, type Observable, of } from 'rxjs';
import type { PurchasePackage } from '../../../core/entities/entity-types';
import { floatEquals, isNumeric, roundTo } from '../../../core/utility/values/numbers';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { CurrencyFormatter } from '../../../platform/format/currency-formatter';
import { NotePreparation } from '../../../state/call-process/call-process.actions';
import { selectPreparations } from '../../../state/call-process/call-process.selectors';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { type ArticleRow, isReturnable } from './article-row';
import { isNegative, type PricePosition, type PriceRow } from './price-row';
import { priceOf, priceWithDeposit } from './prices';

/** A deposit article and what one piece of it is worth. */
export interface DepositType {
  /** The ID of the article. */
  readonly articleId: string;
  readonly pricePerUnit?: number;
}

/** The articles of a delivery: what the screens before the payment have in common. */
@Injectable({ providedIn: 'root' })
export class ArticleService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly dataService = inject(DataService);
  private readonly texts = inject(InterpolationService);
  private readonly currency = inject(CurrencyFormatter);

  getArticles(parentGuid: string): readonly ArticleRow[] {
    return this.entityData.getEntityGroupsByContext(
      { parentGuid },
      'PurchasePackage',
    ) as readonly ArticleRow[];
  }

  getPackage(nr: number): PurchasePackage | null {
    return this.entityData.getById('PurchasePackage', nr);
  }

  /**
   * At first the customer keeps everything. Each call is prepared once: a customer who then refuses all of it has
   * refused it.
   */
  initArticles(parentGuid: string): void {
    const articles = this.getArticles(parentGuid);
    if (!articles.length || this.store.selectSnapshot(selectPreparations).includes('articles')) return;
    const kept = articles.filter((article) => article.ArticleType && !isReturnable(article)).map(keepAll);
    const isBegun = articles.some(isDecided);
    // The types of the articles may be yet to come.
    if (!isBegun && !kept.length) return;
    this.store.dispatch(new NotePreparation('articles'));
    if (isBegun) return;
    this.entityData.upsertAndWrite('PurchasePackage', kept, ['ActualQuantity', 'ActualUnit', 'TotalPrice']);
    void this.dataService.sync();
  }

  /** Gives the call's returnable articles the deposit that the workflow says they are worth. */
  initDeposits(depositTypes: readonly DepositType[], parentGuid: string): void {
    const changed = this.getArticles(parentGuid)
      .filter(isReturnable)
      .flatMap(({ PurchasePackage, PurchaseArticle }) => {
        const type = depositTypes.find(({ articleId }) => articleId === PurchaseArticle?.ID);
        const DepositPricePerUnit = type?.pricePerUnit ?? 0;
        const isKnown = floatEquals(PurchasePackage.DepositPricePerUnit ?? 0, DepositPricePerUnit);
        return !DepositPricePerUnit || isKnown ? [] : [{ ...PurchasePackage, DepositPricePerUnit }];
      });
    if (changed.length) this.entityData.upsertAndWrite('PurchasePackage', changed, ['DepositPricePerUnit']);
  }

  /** The rows of a price summary, anew whenever an amount in them changes. */
  getTotalPriceRows(
    rows: readonly PriceRow[] | null | undefined,
    parentGuid: string,
  ): Observable<readonly PricePosition[]> {
    if (!Array.isArray(rows) || !rows.length) return of([]);
    return combineLatest(
      (rows as readonly PriceRow[]).map(({ label, price, color }) =>
        this.texts.selectCustomTextValue(price, { parentGuid }).pipe(
          map((text) => this.readAmount(text)),
          map((amount) => ({
            label,
            price: this.formatAmount(amount),
            color: color || (isNegative(amount) ? 'danger' : undefined),
          })),
        ),
      ),
    );
  }

  /** A sum of prices may miss its value by a hair: what is nothing must not read as less than nothing. */
  private readAmount(text: string): string {
    return isNumeric(text) && text.trim() ? String(roundTo(Number(text))) : text;
  }

  /** A field without anything around it is a formatted price already. */
  private formatAmount(amount: string): string {
    return this.currency.formatCurrency(amount) || amount;
  }
}

/** Somebody has said already how much of it stays. */
function isDecided(article: ArticleRow): boolean {
  const { ActualQuantity, ReturnsReason } = article.PurchasePackage;
  return !isReturnable(article) && (!!ActualQuantity || !!ReturnsReason);
}

function keepAll({ PurchasePackage }: ArticleRow): PurchasePackage {
  const { DeliverQuantity = 0, DeliverUnit } = PurchasePackage;
  return {
    ...PurchasePackage,
    ActualQuantity: DeliverQuantity,
    ActualUnit: DeliverUnit,
    TotalPrice: priceOf(DeliverQuantity, priceWithDeposit(PurchasePackage)),
  };
}
