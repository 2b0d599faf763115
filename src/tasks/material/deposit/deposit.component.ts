import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  untracked,
} from '@angular/core';
import { TaskArticleTypePath } from '../../../core/entities/relations/relation-paths';
import { latestOf } from '../../../engine/hosting/latest-of';
import { selectSignalFor } from '../../../engine/hosting/select-signal-for';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import type { AmountChange } from '../list/amount-change';
import type { ArticleRow } from '../articles/article-row';
import { ArticleService } from '../articles/article.service';
import { LoadingBarsComponent } from '../articles/loading-bars.component';
import { priceOf } from '../articles/prices';
import { articleImageUrl } from './article-image-url';
import type { DepositConfig } from './deposit-config';
import { DepositItemComponent } from './deposit-item.component';
import { listDeposits } from './list-deposits';

const passedThrough = ['Task', 'Task2Purchase', 'Purchase'];

/** The empty crates and bottles that the technician takes back. */
@Component({
  selector: 'oxel-deposit',
  imports: [DepositItemComponent, LoadingBarsComponent, UserTaskLayoutComponent],
  templateUrl: './deposit.component.html',
  styleUrls: ['../../../theme/page.css', './deposit.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DepositComponent extends LayoutTaskComponent<DepositConfig> {
  private readonly articleService = inject(ArticleService);
  private readonly entityData = inject(EntityDataService);
  private readonly appSettings = inject(AppSettingsService);

  protected readonly loadingBars = ['row', 'row', 'row', 'row', 'row'] as const;
  private readonly config = computed((): DepositConfig => this.configs() ?? {});
  private readonly articles = selectSignalFor(this.store, this.parentGuid, (parentGuid) =>
    selectEntityGroupsInProcessContext(TaskArticleTypePath, 'PurchasePackage', parentGuid, passedThrough),
  );

  /** Nothing without a configuration. */
  protected readonly deposits = computed(
    () =>
      this.configs() &&
      listDeposits(this.config().depositTypes ?? [], this.articles() as readonly ArticleRow[]),
  );
  protected readonly countSteps = computed(() => this.config().countSteps?.map(({ amount }) => amount));
  protected readonly maxAmount = computed(() => this.config().maxAmount);
  private readonly isAtWork = computed(() => this.oxelActivity()?.readOnly === false);

  protected readonly totalPriceRows = latestOf(() =>
    this.articleService.getTotalPriceRows(this.config().totalPriceRows, this.parentGuid()),
  );

  constructor() {
    super();
    const isOpen = computed(() => !!this.parentGuid() && this.isAtWork());
    // Not with every change of a position: a server that keeps prices of its own would be told for ever.
    const count = computed(() => this.articles().length);
    effect(() => {
      const { depositTypes } = this.config();
      if (depositTypes && isOpen() && count() > 0)
        untracked(() => this.articleService.initDeposits(depositTypes, this.parentGuid()));
    });
  }

  protected imageOf({ PurchaseArticle }: ArticleRow): string | null {
    return articleImageUrl(this.appSettings.url, this.config(), PurchaseArticle?.ID);
  }

  protected changeDepositQuantity({ dataId, actualAmount }: AmountChange): void {
    const nr = Number.parseInt(dataId, 10);
    const position = this.articleService.getPackage(nr);
    if (!position) return;
    this.entityData.updateAndWrite('PurchasePackage', nr, {
      ActualQuantity: actualAmount,
      TotalPrice: priceOf(actualAmount, position.DepositPricePerUnit ?? 0),
    });
  }
}
