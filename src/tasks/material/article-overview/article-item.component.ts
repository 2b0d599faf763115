import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { Store } from '@ngxs/store';
import { selectSignalFor } from '../../../engine/hosting/select-signal-for';
import { selectEntityGroups } from '../../../state/entities/entities.selectors';
import type { AmountChange } from '../list/amount-change';
import { CurrencyPipe } from '../articles/currency.pipe';
import { QuantityPipe } from '../list/quantity.pipe';
import type { ArticleData } from './arrange-articles';

const replacedPath = ['PurchasePackage', 'PurchaseArticle', 'ArticleType'];

/** An article with its prices, and how much of it the customer keeps. */
@Component({
  selector: 'oxel-article-item',
  imports: [CurrencyPipe, QuantityPipe],
  templateUrl: './article-item.component.html',
  styleUrl: './article-item.component.css',
  host: { '[class]': 'tone()' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArticleItemComponent {
  readonly articleData = input.required<ArticleData>();
  readonly readonly = input(false);
  /** It shows the new amount when it comes back with the article. */
  readonly amountChange = output<AmountChange>();

  protected readonly name = computed(() => this.articleData().PurchaseArticle?.Name ?? '');
  protected readonly position = computed(() => {
    const { PurchasePackage: position } = this.articleData();
    const { DeliverQuantity = 0, ActualQuantity = 0, OrderQuantity = 0, SubstituteFor_Nr = 0 } = position;
    return {
      ...position,
      DeliverQuantity,
      ActualQuantity,
      OrderQuantity,
      price: position.PricePerDeliverUnit ?? 0,
      deposit: position.DepositPricePerUnit ?? 0,
      isSubstitute: SubstituteFor_Nr !== 0,
      isOrderedOtherwise: DeliverQuantity !== OrderQuantity && SubstituteFor_Nr === 0,
      quantityDiffers: position.USERFIELD4 === 'LESS_QUANTITY',
      isDivisible: position.DeliverUnit?.toLowerCase() !== 'kg',
    };
  });
  protected readonly isReadonly = computed(
    () => this.readonly() || this.articleData().readOnly || this.position().DeliverQuantity === 0,
  );

  /** The customer keeps all of it, a part, or nothing. */
  protected readonly tone = computed(() => {
    const { ActualQuantity, DeliverQuantity } = this.position();
    if (ActualQuantity === 0) return 'none';
    return ActualQuantity === DeliverQuantity ? 'all' : 'part';
  });
  protected readonly amountColor = computed(() => amountColors[this.tone()]);

  private readonly replacedNr = computed(() => this.articleData().PurchasePackage.SubstituteFor_Nr ?? 0);
  private readonly replacedRows = selectSignalFor(inject(Store), this.replacedNr, (nr) =>
    selectEntityGroups(replacedPath, 'PurchasePackage', [], nr > 0 ? nr : () => false),
  );
  /** The position that this one was delivered for. */
  protected readonly replaced = computed(() => this.replacedRows()[0]);
}

const amountColors = {
  all: undefined,
  part: 'var(--ion-color-note-shade)',
  none: 'var(--ion-color-danger-shade)',
};
