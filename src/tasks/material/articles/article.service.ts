import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { combineLatest, map, type Observable, of } from 'rxjs';
import type { PurchasePackage } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { TaskArticleTypePath } from '../../../core/entities/relations/relation-paths';
import { floatEquals, isNumeric, roundTo } from '../../../core/utility/values/numbers';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { CurrencyFormatter } from '../../../platform/format/currency-formatter';
import { NoteDelivered, NotePreparation } from '../../../state/call-process/call-process.actions';
import type { Deliveries, Delivery } from '../../../state/call-process/call-process-state.model';
import { selectCallProcesses, selectIsPrepared } from '../../../state/call-process/call-process.selectors';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { isMissing } from '../../../work/visits/package-stop';
import { type ArticleRow, isReturnable } from './article-row';
import { keepQuantity } from './keep-quantity';
import { isNegative, type PricePosition, type PriceRow } from './price-row';
import { priceWithDeposit } from './prices';

/** A deposit article and what one piece of it is worth. */
export interface DepositType {
  /** The ID of the article. */
  readonly articleId: string;
  readonly pricePerUnit?: number;
}

const done = EnumTaskStatus.task_status_06_done;
const keptFields = ['ActualQuantity', 'ActualUnit', 'TotalPrice', 'ReturnsReason'] as const;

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
   * At first the customer keeps everything. Each visit is prepared once: a customer who then refuses all of it has refused
   * it. What he has kept in the last one stays, unless that was nothing.
   */
  initArticles(parentGuid: string): void {
    const articles = this.getArticles(parentGuid);
    const callNr = articles[0]?.Task?.Nr;
    if (callNr === undefined || this.store.selectSnapshot(selectIsPrepared(callNr, 'articles'))) return;
    const sold = articles.flatMap(soldPosition);
    // The types of the articles may be yet to come.
    if (!sold.length) return;
    const isBegun = articles.some(isKept);
    this.store.dispatch(new NotePreparation(callNr, 'articles'));
    this.keep(callNr, sold, isBegun ? ({ ActualQuantity = 0 }) => ActualQuantity : () => Infinity);
    if (!isBegun) void this.dataService.sync();
  }

  /**
   * Until a call is done, the office may correct what was delivered or its price, and a package may be loaded after all or
   * turn out to be missing: what was kept whole is so afterwards.
   */
  followCorrections(): void {
    for (const [id, { delivered }] of Object.entries(this.store.selectSnapshot(selectCallProcesses))) {
      const call = this.entityData.getById('Task', Number(id));
      if (!delivered || !call || (call.Status ?? 0) >= done) continue;
      const groups = this.entityData.getEntityGroupsByPath(TaskArticleTypePath, 'PurchasePackage', [id]);
      const corrected = (groups as readonly ArticleRow[])
        .flatMap(soldPosition)
        .filter((position) => isCorrected(position, delivered[position.NR]));
      this.keep(Number(id), corrected, (position) => wantedOf(position, delivered[position.NR]), delivered);
    }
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

  /**
   * @param quantityOf what the customer wants to keep of a position: never more than was delivered
   * @param before the deliveries that are corrected
   */
  private keep(
    callNr: number,
    positions: readonly PurchasePackage[],
    quantityOf: (position: PurchasePackage) => number,
    before: Deliveries = {},
  ): void {
    if (!positions.length) return;
    const deliveries = positions.map((position) => [position.NR, deliveryOf(position)] as const);
    this.store.dispatch(new NoteDelivered(callNr, Object.fromEntries(deliveries)));
    const changed = positions.flatMap((position) => {
      const { amount, price } = deliveryOf(position);
      const quantity = Math.min(quantityOf(position), amount);
      const isKept = quantity === (position.ActualQuantity ?? 0);
      const isPriceKept = price === (before[position.NR]?.price ?? price);
      return isKept && isPriceKept
        ? []
        : [{ ...keepQuantity(position, quantity), ActualUnit: position.DeliverUnit }];
    });
    if (changed.length) this.entityData.upsertAndWrite('PurchasePackage', changed, keptFields);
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
function isKept(article: ArticleRow): boolean {
  return !isReturnable(article) && !!article.PurchasePackage.ActualQuantity;
}

/** @param before the delivery when that was said; none of a new position */
function wantedOf({ ActualQuantity = 0, ReturnsReason }: PurchasePackage, before?: Delivery): number {
  return ActualQuantity === (before?.amount ?? 0) && !ReturnsReason ? Infinity : ActualQuantity;
}

function isCorrected(position: PurchasePackage, before?: Delivery): boolean {
  const { amount, price } = deliveryOf(position);
  return amount !== before?.amount || price !== before.price;
}

/** Nobody pays for what was left at the depot, or was missing at the door. */
export function deliveryOf(position: PurchasePackage): Delivery {
  const amount = isMissing(position) ? 0 : (position.DeliverQuantity ?? 0);
  return { amount, price: priceWithDeposit(position) };
}

/** Empties that go back are counted by hand. */
function soldPosition(article: ArticleRow): PurchasePackage[] {
  return article.ArticleType && !isReturnable(article) ? [article.PurchasePackage] : [];
}
