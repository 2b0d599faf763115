import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { TranslocoPipe, TranslocoService } from '@jsverse/transloco';
import type { MaterialPosting } from '../../../core/entities/entity-types';
import { latestOf } from '../../../engine/hosting/latest-of';
import { createConditionPredicate } from '../../../expressions/conditions/entity-group-rows';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { defaultBaseLayout } from '../../../layout/defaults/default-base-layout';
import type { UserTaskFinishedEvent } from '../../../engine/hosting/user-task-base.component';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { groupHeader } from '../../../widgets/infinite-list/group-header';
import { DeletableRowComponent } from '../../../widgets/deletable-row/deletable-row.component';
import type { AmountChange } from '../list/amount-change';
import { MaterialItemComponent } from '../list/material-item.component';
import { QuantityPipe } from '../list/quantity.pipe';
import { getMaterialGroupHeader } from '../records/material-row';
import { MaterialUnderWay } from '../records/material-under-way';
import { MaterialBookings } from '../service/material-bookings';
import { type BookedMaterialRow, bookedMaterialRows, latestPosting } from './booked-material-rows';
import { selectPostingsOnCall } from './postings-on-call';

/** What a workflow may say of the material used on a call. */
interface MaterialStockConfig {
  readonly outputIdOnItemClick?: string;
  /** Which booked materials lead on when they are tapped. */
  readonly enableItemClick?: ConditionNode;
  readonly useFloatingPointInput?: boolean;
  /** Offers every material, not only what is on the van. */
  readonly showMaterialMaster?: boolean;
  /** What of the van is offered. */
  readonly materialGroupFilter?: ConditionNode;
  readonly materialListButtonLabel?: WorkflowText;
}

/** The material used on a call. It stays on the device until the workflow books it. */
@Component({
  selector: 'oxel-material-stock',
  imports: [
    DeletableRowComponent,
    IonItem,
    MaterialItemComponent,
    QuantityPipe,
    TranslocoPipe,
    UserTaskLayoutComponent,
  ],
  templateUrl: './material-stock.component.html',
  styleUrls: ['../../../theme/page.css', './material-stock.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialStockComponent extends LayoutTaskComponent {
  private readonly entityData = inject(EntityDataService);
  private readonly modals = inject(ModalController);
  private readonly bookings = inject(MaterialBookings);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly texts = inject(InterpolationService);
  private readonly transloco = inject(TranslocoService);

  protected readonly defaultTemplate = defaultBaseLayout;
  protected readonly config = computed((): MaterialStockConfig => this.configs() ?? {});

  private readonly postings = selectPostingsOnCall(this.store, this.parentGuid);
  /** Only the step at work can lead on. */
  private readonly isClickable = computed(() => {
    const { enableItemClick } = this.config();
    return enableItemClick && !this.oxelActivity()?.readOnly
      ? createConditionPredicate(enableItemClick)
      : () => false;
  });
  protected readonly rows = computed(() =>
    bookedMaterialRows(this.postings(), this.isSettled, (row) =>
      this.mistakes.orElse(() => this.isClickable()(row), false),
    ),
  );
  protected readonly hasClickableRows = computed(() => this.rows().some((row) => row.EnableItemClick));

  protected readonly addLabel = latestOf(() => {
    const { materialListButtonLabel: text, showMaterialMaster } = this.config();
    const key = showMaterialMaster ? 'material_list_title' : 'material_carstock_title';
    return Array.isArray(text) && text.length
      ? this.texts.selectCustomTextValue(text, { parentGuid: this.parentGuid() })
      : this.transloco.selectTranslate<string>(key);
  });

  /** The name of a group above its first material; the empty text where it has none, null where there is no header. */
  protected headerAbove(index: number): string | null {
    return groupHeader(this.rows(), index, getMaterialGroupHeader);
  }

  protected change(row: BookedMaterialRow, { actualAmount }: AmountChange): void {
    this.setQuantity(row, actualAmount);
  }

  /** Leads on with the booking that was tapped. */
  protected open({ EnableItemClick, MaterialPosting }: BookedMaterialRow): void {
    if (!EnableItemClick) return;
    this.choose(MaterialPosting);
    const output = { Id: this.config().outputIdOnItemClick, activeEntity: 'MaterialPosting' };
    this.finishTask(output, MaterialPosting.NR);
  }

  protected leadOn(event: UserTaskFinishedEvent): void {
    void this.handleUserTaskFinished(event, () =>
      this.choose(latestPosting(this.postings(), this.isSettled)),
    );
  }

  protected async add(): Promise<void> {
    const { showMaterialMaster, useFloatingPointInput = false, materialGroupFilter } = this.config();
    const component = showMaterialMaster
      ? (await import('./material-master-modal.component')).MaterialMasterModalComponent
      : (await import('./car-stock-modal.component')).CarStockModalComponent;
    const componentProps = {
      parentGuid: this.parentGuid(),
      useFloatingPointInput,
      ...(!showMaterialMaster && { materialGroupFilter }),
    };
    const modal = await this.modals.create({ component, componentProps });
    await modal.present();
  }

  protected setQuantity({ MaterialPosting }: BookedMaterialRow, quantity: number): void {
    const materialNr = MaterialPosting.MaterialMaster ?? 0;
    void this.bookings.setQuantityOnCall(this.parentGuid(), materialNr, quantity);
  }

  /** What is entered next, such as a serial number, belongs to this booking and not to the first one of the call. */
  private choose(posting: MaterialPosting | undefined): void {
    if (posting) this.entityData.setActiveId('MaterialPosting', posting.NR, this.parentGuid());
  }

  private readonly isSettled = ({ NR }: MaterialPosting) => !this.underWay.isOnlyHere('MaterialPosting', NR);
}
