import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  signal,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { ActiveResourceService } from '../../../sync/resource/active-resource.service';
import type { AmountChange } from '../list/amount-change';
import { MaterialFactsComponent } from '../list/material-facts.component';
import { MaterialItemComponent } from '../list/material-item.component';
import { GroupedListComponent } from '../../../widgets/grouped-list/grouped-list.component';
import { MaterialModalComponent } from '../list/material-modal.component';
import { getMaterialGroupHeader } from '../records/material-row';
import { isMeasured } from '../records/units';
import { MaterialService } from '../service/material.service';
import {
  factsOf,
  isForTeam,
  MaterialCollection,
  type MaterialCollectionItem,
  shortfallOf,
} from './material-collection';
import type { MaterialOrderType } from './material-config';
import type { NewOrderResult } from './material-modals';
import { OrderWriter } from './order-writer';

/** How much to order: of what is ticked, or of what is missing to the minimum stock. */
@Component({
  selector: 'oxel-material-new-order-modal',
  imports: [
    MaterialFactsComponent,
    MaterialItemComponent,
    GroupedListComponent,
    MaterialModalComponent,
    TranslocoPipe,
  ],
  templateUrl: './material-new-order-modal.component.html',
  styles: `
    oxel-grouped-list,
    oxel-button {
      flex: 1;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialNewOrderModalComponent {
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertService);
  private readonly resource = inject(ActiveResourceService);
  private readonly materials = inject(MaterialService);
  private readonly writer = inject(OrderWriter);
  private readonly collection = inject(MaterialCollection);

  readonly checkedMaterialNrs = input.required<ReadonlySet<number>>();
  readonly getOrderList = input(false);
  readonly useTeamFilter = input(false);
  readonly orderType = input<MaterialOrderType>();
  readonly skipMaterialOrderRequest = input(false);

  /** By the numbers of the materials. */
  private readonly entered = signal<ReadonlyMap<number, number>>(new Map());
  protected readonly rows = computed(() => this.collection.items().filter((row) => this.isOffered(row)));
  /** On the list of what is missing every row is an order already. */
  protected readonly isUntouched = computed(
    () => this.entered().size === 0 && !(this.getOrderList() && this.rows().length),
  );

  protected readonly factsOf = factsOf;
  protected readonly isMeasured = isMeasured;
  protected readonly headerOf = getMaterialGroupHeader;
  protected readonly identify = (_index: number, row: MaterialCollectionItem) => row.MaterialMaster.NR;

  protected amountOf(row: MaterialCollectionItem): number {
    return this.entered().get(row.MaterialMaster.NR) ?? (this.getOrderList() ? shortfallOf(row) : 0);
  }

  protected change({ MaterialMaster }: MaterialCollectionItem, { actualAmount }: AmountChange): void {
    this.entered.update((entered) => new Map(entered).set(MaterialMaster.NR, actualAmount));
  }

  protected async confirmOrder(): Promise<void> {
    const isPostponed = this.skipMaterialOrderRequest();
    const question = isPostponed
      ? 'material_order_confirm_postpone_request'
      : 'material_order_confirm_new_order';
    if (!(await this.alerts.yesNo(question))) return;
    // Each order changes the rows: what is missing gets less.
    const wanted = this.rows().map((row) => [row.MaterialMaster.NR, this.amountOf(row)] as const);
    const orders = wanted
      .filter(([, amount]) => amount > 0)
      .map(([materialNr, amount]) => this.writer.order(materialNr, amount, this.orderType()));
    if (!isPostponed) void this.materials.sendMaterialOrderRequests(orders);
    this.close({ orderSent: true });
  }

  protected async goBack(): Promise<void> {
    if (!this.checkedMaterialNrs().size) return this.close({});
    await this.alerts.show('material_list_query_cancel_order', {
      buttons: [
        { text: 'common_no', handler: () => this.close({}) },
        { text: 'common_yes', handler: () => this.close({ keepSelection: true }) },
      ],
    });
  }

  private isOffered(row: MaterialCollectionItem): boolean {
    if (!this.getOrderList()) return this.checkedMaterialNrs().has(row.MaterialMaster.NR);
    const isForUs = !this.useTeamFilter() || isForTeam(row, this.resource.getActiveResourceTeamNr());
    return isForUs && shortfallOf(row) > 0;
  }

  private close(result: NewOrderResult): void {
    void this.modals.dismiss(result);
  }
}
