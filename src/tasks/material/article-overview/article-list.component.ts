import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { WhenNearComponent } from '../../../widgets/when-near/when-near.component';
import type { AmountChange } from '../list/amount-change';
import { ArticleItemComponent } from './article-item.component';
import type { ArticleData } from './arrange-articles';

/** The articles below each other, where the workflow puts no groups together. */
@Component({
  selector: 'oxel-article-list',
  imports: [ArticleItemComponent, WhenNearComponent],
  template: `
    @for (article of data(); track article.PurchasePackage.NR) {
      <oxel-when-near>
        <ng-template>
          <oxel-article-item
            [articleData]="article"
            [readonly]="readonly()"
            (amountChange)="amountChange.emit($event)"
          />
        </ng-template>
      </oxel-when-near>
    }
  `,
  styles: `
    oxel-when-near {
      padding-inline: var(--look-page-side);
    }

    oxel-when-near:not(.drawn) {
      min-height: 88px;
    }

    oxel-when-near:nth-child(even) {
      background: var(--look-stripe);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArticleListComponent {
  readonly data = input.required<readonly ArticleData[]>();
  readonly readonly = input(false);
  readonly amountChange = output<AmountChange>();
}
