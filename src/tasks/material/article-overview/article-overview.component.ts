import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { TaskArticleTypePath } from '../../../core/entities/relations/relation-paths';
import { isDefined } from '../../../core/utility/values/type-tests';
import { latestOf } from '../../../engine/hosting/latest-of';
import { selectSignalFor } from '../../../engine/hosting/select-signal-for';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import type { AmountChange } from '../list/amount-change';
import type { ArticleRow } from '../articles/article-row';
import { ArticleService } from '../articles/article.service';
import { keepQuantity } from '../articles/keep-quantity';
import { LoadingBarsComponent } from '../articles/loading-bars.component';
import { ReturnReasonsService } from '../returns/return-reasons.service';
import { arrangeArticles } from './arrange-articles';
import { ArticleAccordionComponent } from './article-accordion.component';
import { ArticleListComponent } from './article-list.component';
import type { ArticleOverviewConfig } from './article-overview-config';

/** What the customer keeps of a delivery, and why the rest goes back. */
@Component({
  selector: 'oxel-article-overview',
  imports: [ArticleAccordionComponent, ArticleListComponent, LoadingBarsComponent, UserTaskLayoutComponent],
  templateUrl: './article-overview.component.html',
  styleUrls: ['../../../theme/page.css', './article-overview.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArticleOverviewComponent extends LayoutTaskComponent<ArticleOverviewConfig> {
  private readonly articleService = inject(ArticleService);
  private readonly entityData = inject(EntityDataService);
  private readonly returnReasons = inject(ReturnReasonsService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly texts = inject(InterpolationService);
  private readonly transloco = inject(TranslocoService);

  protected readonly config = computed((): ArticleOverviewConfig => this.configs() ?? {});
  protected readonly loadingBars = ['group', 'row', 'row', 'group', 'row', 'row', 'row'] as const;

  private readonly delivered = selectSignalFor(this.store, this.parentGuid, (parentGuid) =>
    selectEntityGroupsInProcessContext(TaskArticleTypePath, 'PurchasePackage', parentGuid),
  );
  private readonly otherLabel = toSignal(
    this.transloco.selectTranslate<string>('article_accordion_group_default_label'),
  );
  private readonly ownLabel = latestOf(() =>
    this.texts.selectCustomTextValue(this.config().defaultGroupLabel, { parentGuid: this.parentGuid() }),
  );

  /** Nothing without a configuration, or while its rules can't be followed. */
  protected readonly arranged = computed(() => {
    const config = this.configs();
    const defaultLabel = this.ownLabel() || this.otherLabel() || '';
    const rows = this.delivered() as readonly ArticleRow[];
    return config && this.mistakes.orElse(() => arrangeArticles(rows, config, defaultLabel), null);
  });
  protected readonly totalPriceRows = latestOf(() =>
    this.articleService.getTotalPriceRows(this.config().totalPriceRows, this.parentGuid()),
  );
  private readonly isAtWork = computed(() => this.oxelActivity()?.readOnly === false);

  constructor() {
    super();
    const isReady = computed(() => !!this.configs() && this.isAtWork());
    effect(() => {
      if (isReady() && this.delivered().length)
        untracked(() => this.articleService.initArticles(this.parentGuid()));
    });
  }

  protected handleAmountChange({ dataId, actualAmount }: AmountChange): Promise<void> {
    return this.changeOne(Number.parseInt(dataId, 10), actualAmount);
  }

  protected onAmountReset(nr: number): Promise<void> {
    return this.changeOne(nr, 0);
  }

  protected onMax(numbers: readonly number[]): void {
    this.changeActualQuantity(numbers, null);
  }

  protected onResetGroup(numbers: readonly number[]): Promise<void> {
    return this.change(numbers, 0, this.config().selectReturnReason === true);
  }

  private changeOne(nr: number, quantity: number): Promise<void> {
    return this.change([nr], quantity, this.shouldPickReturnsReason(nr, quantity));
  }

  /** Closing the question for the reason without an answer leaves everything as it was. */
  private async change(numbers: readonly number[], quantity: number, isReasonAsked: boolean): Promise<void> {
    const answer = isReasonAsked ? await this.returnReasons.ask(numbers, this.config()) : 'none';
    if (answer === null) return;
    this.changeActualQuantity(numbers, quantity, answer === 'none' ? undefined : answer);
  }

  /** A position that has a reason keeps it while less than all of it stays. */
  private shouldPickReturnsReason(nr: number, quantity: number): boolean {
    const position = this.articleService.getPackage(nr);
    return (
      this.config().selectReturnReason === true &&
      position !== null &&
      !position.ReturnsReason &&
      quantity !== position.DeliverQuantity
    );
  }

  /** @param quantity null for all that was delivered */
  private changeActualQuantity(numbers: readonly number[], quantity: number | null, reason?: number): void {
    const before = numbers.map((nr) => this.articleService.getPackage(nr)).filter(isDefined);
    if (!before.length) return;
    const after = before.map((position) => keepQuantity(position, quantity, reason));
    const isReasonNew = after.some(({ ReturnsReason }, at) => ReturnsReason !== before[at].ReturnsReason);
    const reasonField = isReasonNew ? (['ReturnsReason'] as const) : [];
    this.entityData.upsertAndWrite('PurchasePackage', after, [
      'ActualQuantity',
      'TotalPrice',
      ...reasonField,
    ]);
  }
}
