import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  untracked,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslocoPipe, TranslocoService } from '@jsverse/transloco';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import type { OrderReturnsReason, Purchase } from '../../../core/entities/entity-types';
import { latestOf } from '../../../engine/hosting/latest-of';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { CustomTextElementComponent } from '../../../layout/elements/display/custom-text-element.component';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { GetDisplayNamePipe } from '../../../widgets/pipes/get-display-name.pipe';
import { offeredReasons } from '../returns/offered-reasons';

/** What a workflow may say of whole orders that go back. */
interface OrderReturnConfig {
  /** The texts that describe each order. */
  readonly purchaseItemRows?: readonly PurchaseItemRow[];
  readonly reasonPlaceholder?: WorkflowText;
  /** Which reasons an order can have. */
  readonly returnReasonFilter?: ConditionNode;
}

interface PurchaseItemRow {
  readonly customText: WorkflowText;
  readonly textFormat?: string;
}

/** A purchase of the call with the reasons that it can go back for. */
interface PurchaseEntry {
  readonly Purchase: Purchase;
  readonly OrderReturnsReasons: readonly OrderReturnsReason[];
}

/** Why whole orders go back. */
@Component({
  selector: 'oxel-order-return',
  imports: [
    CustomTextElementComponent,
    GetDisplayNamePipe,
    IonSelect,
    IonSelectOption,
    TranslocoPipe,
    UserTaskLayoutComponent,
  ],
  templateUrl: './order-return.component.html',
  styleUrls: ['../../../theme/page.css', './order-return.component.css'],
  host: { '(document:ionPopoverWillPresent)': 'nameChoices($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderReturnComponent extends LayoutTaskComponent<OrderReturnConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly texts = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly selects = viewChildren(IonSelect);

  private readonly config = computed((): OrderReturnConfig => this.configs() ?? {});
  private readonly isAtWork = computed(() => this.oxelActivity()?.readOnly === false);

  private readonly groups = latestOf(() =>
    this.entityData.selectEntityGroupsByContext({ parentGuid: this.parentGuid() }, 'Purchase'),
  );
  private readonly reasons = toSignal(this.entityData.selectAllEntityItems('OrderReturnsReason'), {
    initialValue: [],
  });
  protected readonly purchases = computed(() => (this.configs() && this.groups()?.map(this.toEntry)) ?? []);

  /** The texts of each order as elements of a layout. */
  protected readonly rows = computed(() =>
    (this.config().purchaseItemRows ?? []).map(({ customText, textFormat }, at) => ({
      element: {
        id: `purchase_${at}`,
        outputId: `purchase_${at}`,
        type: 'customText',
        config: { customText },
      },
      fieldsetConfig: { condensed: true, headingType: textFormat },
    })),
  );
  private readonly placeholder = latestOf(() =>
    this.texts.selectCustomTextValue(this.config().reasonPlaceholder, { parentGuid: this.parentGuid() }),
  );
  /**
   * It may name a customer. The kit draws it as markup, but reads it aloud as it stands: so nothing is escaped, and behind
   * each bracket an invisible character keeps it from beginning an element.
   */
  protected readonly shownPlaceholder = computed(() => this.placeholder()?.replaceAll('<', '<\u2060'));
  private readonly plainQuestion = toSignal(
    inject(TranslocoService).selectTranslate<string>('global_provide_reason'),
  );
  protected readonly question = computed(() => this.placeholder() || this.plainQuestion());
  protected readonly choiceOptions = computed(() => ({
    cssClass: 'return-reasons',
    showBackdrop: true,
    htmlAttributes: { role: 'dialog', 'aria-label': this.question() },
  }));

  private isFirstList = true;

  constructor() {
    super();
    afterRenderEffect(() => {
      const [select] = this.selects();
      if (this.isFirstList && this.purchases().length) untracked(() => this.openOnly(select));
    });
  }

  /** A single order is here to go back: its question needs no tap. Asked already, it waits to be tapped. */
  private openOnly(select: IonSelect | undefined): void {
    this.isFirstList = false;
    const [{ Purchase }, ...others] = this.purchases();
    if (select && !others.length && !Purchase.ReturnsReason && this.isAtWork())
      void select.open(new UIEvent('click'));
  }

  protected onReasonChange(nr: number, change: Event): void {
    const { value } = (change as CustomEvent<{ value: number }>).detail;
    this.entityData.updateAndWrite('Purchase', nr, { ReturnsReason: Math.max(value, 0) });
  }

  /** The kit calls a list what is a group of choices. */
  protected nameChoices({ target }: Event): void {
    (target as HTMLElement).querySelector('ion-select-popover ion-list')?.setAttribute('role', 'none');
  }

  private readonly toEntry = (group: EntityGroup): PurchaseEntry => ({
    Purchase: group.Purchase!,
    OrderReturnsReasons: this.mistakes.orElse(
      () => offeredReasons(this.reasons(), this.config().returnReasonFilter, [group]),
      this.reasons(),
    ),
  });
}
