import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { FileLogService } from '../../../storage/log/file-log.service';
import type { AmountChange } from '../list/amount-change';
import type { ArticleRow } from '../articles/article-row';
import { CurrencyPipe } from '../articles/currency.pipe';

/** A deposit article with its worth, and how many pieces of it the technician takes back. */
@Component({
  selector: 'oxel-deposit-item',
  imports: [CurrencyPipe],
  template: `
    @let position = deposit().PurchasePackage;
    @let price = position.DepositPricePerUnit ?? 0;
    <div class="article">
      @if (shownImage(); as source) {
        <img alt="" [src]="source" (error)="handleIonImageError()" />
      }
      <div class="texts">
        <div class="name">{{ name() }}</div>
        <div class="price">{{ price | currency }}</div>
      </div>
      <strong>{{ price * (position.ActualQuantity ?? 0) || 0 | currency }}</strong>
    </div>
    <oxel-amount
      [attr.aria-label]="name()"
      [dataId]="'' + position.NR"
      [actualAmount]="position.ActualQuantity ?? 0"
      [maxAmount]="maxAmount()"
      [countSteps]="depositCountSteps()"
      [manualInput]="true"
      [readonlyAmount]="readonly()"
      (changeAmount)="amountChange.emit($any($event).detail)"
    />
  `,
  styles: `
    :host {
      --oxel-amount-widest: 72px;

      display: grid;
      gap: 12px;
      padding: var(--size-L) var(--look-page-side);
      border-bottom: 1px solid var(--look-line);
    }

    .article {
      display: flex;
      gap: 12px;
      align-items: center;
    }

    img {
      width: 56px;
      height: 56px;
      border-radius: var(--look-radius-usual);
      object-fit: contain;
    }

    .texts {
      flex: 1;
      min-width: 0;
    }

    .name {
      font: var(--look-text-row-title);
      overflow-wrap: break-word;
      hyphens: auto;
    }

    .price {
      color: var(--color-gray-600);
      font: var(--look-text-message);
      font-weight: var(--look-weight-normal);
    }

    strong {
      font: var(--look-text-button);
      white-space: nowrap;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DepositItemComponent {
  private readonly logFile = inject(FileLogService);

  readonly deposit = input.required<ArticleRow>();
  readonly image = input<string | null>(null);
  readonly depositCountSteps = input<readonly number[]>();
  readonly maxAmount = input<number>();
  readonly readonly = input(false);
  readonly amountChange = output<AmountChange>();

  /** Gone once it couldn't be loaded. */
  protected readonly shownImage = linkedSignal(() => this.image());
  protected readonly name = computed(() => this.deposit().PurchaseArticle?.Name ?? '');

  protected handleIonImageError(): void {
    this.logFile.writeLogMessage('Deposit-item is unable to load the image.');
    this.shownImage.set(null);
  }
}
