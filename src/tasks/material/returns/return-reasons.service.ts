/*
 * Finds the reasons that suit all the given packages and lets the technician pick one in a
 * popover. ask() filters first and opens the popover only if something is left to choose. Its
 * answer therefore tells an empty list from a question that was closed without a choice.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { OrderReturnsReason } from '../../../core/entities/entity-types';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { PopoverController } from '../../../platform/overlays/popover-controller';
import { selectTranslatedEntityList } from '../../../state/entities/entities.selectors';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { offeredReasons } from './offered-reasons';

export interface ReasonQuestion {
  readonly returnReasonHint?: WorkflowText;
  readonly returnReasonFilter?: ConditionNode;
}

/** "none" where the server has no reason for these articles, null when the question was closed without an answer. */
export type ReasonAnswer = number | 'none' | null;

/** Asks the technician why articles go back. */
@Injectable({ providedIn: 'root' })
export class ReturnReasonsService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly popovers = inject(PopoverController);
  private readonly localization = inject(LocalizationService);

  /** One reason for all the positions. */
  async ask(
    packages: readonly number[],
    { returnReasonHint: hintText, returnReasonFilter }: ReasonQuestion,
  ): Promise<ReasonAnswer> {
    const reasons = this.filterReturnReasons(packages, returnReasonFilter);
    // An empty list would leave nothing to tap, so no popover is opened for it.
    return reasons.length ? this.show({ reasons, hintText }) : 'none';
  }

  /**
   * A reason has to suit every row: if reason 3 suits both packages and reason 4 only the first,
   * just 3 is offered. Without rows or without a condition all reasons stay.
   */
  filterReturnReasons(
    packages: readonly number[],
    condition: ConditionNode | undefined,
  ): readonly OrderReturnsReason[] {
    // The condition can also speak of the article and its type, so each package is joined with
    // them.
    const rows = this.entityData.getEntityGroupsByPath(
      ['PurchasePackage', 'PurchaseArticle', 'ArticleType'],
      'PurchasePackage',
      packages,
    );
    const reasons = this.store.selectSnapshot(selectTranslatedEntityList('OrderReturnsReason'));
    // The unfiltered list is the fallback: a condition that fails still leaves the technician
    // something to choose from.
    return this.mistakes.orElse(() => offeredReasons(reasons, condition, rows), reasons);
  }

  /**
   * The property names have to match the inputs of the popover component.
   */
  private async show(componentProps: {
    readonly reasons: readonly OrderReturnsReason[];
    readonly hintText?: WorkflowText;
  }): Promise<number | null> {
    // Loaded only when a question is really asked.
    const { ArticleReturnPopoverComponent } = await import('./article-return-popover.component');
    const popover = await this.popovers.create({
      component: ArticleReturnPopoverComponent,
      componentProps,
      cssClass: 'question-list',
      htmlAttributes: { role: 'dialog', 'aria-label': this.localization.translate('global_provide_reason') },
    });
    await popover.present();
    // Closing without a choice brings no data and becomes null; with ?? a reason numbered 0 would
    // still count as an answer.
    return (await popover.onDidDismiss<number>()).data ?? null;
  }
}
