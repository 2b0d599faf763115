import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { latestOf } from '../../../engine/hosting/latest-of';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { ArticleService } from '../articles/article.service';
import type { PriceRow } from '../articles/price-row';

interface CheckoutConfig {
  /** The last one is the total. A label may be a translation key. */
  readonly priceRows?: readonly PriceRow[];
}

/** What the customer pays. */
@Component({
  selector: 'oxel-checkout',
  imports: [TranslocoPipe, UserTaskLayoutComponent],
  template: `
    @if (layoutContext(); as context) {
      <oxel-user-task-layout
        [layoutTemplate]="layoutTemplate()"
        [context]="context"
        (userTaskFinished)="handleUserTaskFinished($event)"
      >
        <dl mainAfter data-test-id="prices">
          @for (row of priceRows(); track $index) {
            <div [class.total]="$last">
              <dt>{{ row.label | transloco }}</dt>
              <dd [style.color]="row.color && 'var(--ion-color-' + row.color + ')'">{{ row.price }}</dd>
            </div>
          }
        </dl>
      </oxel-user-task-layout>
    }
  `,
  styleUrls: ['../../../theme/page.css', './checkout.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutComponent extends LayoutTaskComponent<CheckoutConfig> {
  private readonly articleService = inject(ArticleService);

  protected readonly priceRows = latestOf(() =>
    this.articleService.getTotalPriceRows(this.configs()?.priceRows, this.parentGuid()),
  );
}
