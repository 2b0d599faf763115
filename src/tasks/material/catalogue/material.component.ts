import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  signal,
} from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { TranslocoPipe } from '@jsverse/transloco';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { titleScreen } from '../../../widgets/header/title-screen';
import { GetDisplayNamePipe } from '../../../widgets/pipes/get-display-name.pipe';
import { MaterialFactsComponent } from '../list/material-facts.component';
import { MaterialItemComponent } from '../list/material-item.component';
import { GroupedListComponent } from '../../../widgets/grouped-list/grouped-list.component';
import { getMaterialGroupHeader, isFound } from '../records/material-row';
import { factsOf, MaterialCollection, type MaterialCollectionItem } from './material-collection';
import { defaultMaterialConfig, type MaterialConfig, type MaterialOrderType } from './material-config';
import { MaterialModals } from './material-modals';
import { OrderActions } from './order-actions';

/** Every material with what of it is on the van. What is ticked can be ordered. */
@Component({
  selector: 'oxel-material',
  imports: [
    GetDisplayNamePipe,
    IonCheckbox,
    MaterialFactsComponent,
    MaterialItemComponent,
    GroupedListComponent,
    TranslocoPipe,
  ],
  templateUrl: './material.component.html',
  styleUrls: ['../../../theme/page.css', './material.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialComponent extends UserTaskBaseComponent<MaterialConfig> {
  private readonly collection = inject(MaterialCollection);
  private readonly modals = inject(MaterialModals);
  private readonly actions = inject(OrderActions);
  private readonly questions = inject(AlertService);
  private readonly texts = inject(InterpolationService);

  protected readonly config = computed(() => ({ ...defaultMaterialConfig, ...this.configs() }));
  protected readonly items = this.collection.items;
  /** The numbers of the ticked materials. */
  protected readonly checkedIds = signal<ReadonlySet<number>>(new Set());
  private readonly isOver = computed(() => this.oxelActivity()?.readOnly === true);
  /** Something must be on order first, and a step that is over can't end again. */
  protected readonly isHeldBack = computed(
    () =>
      this.isOver() ||
      (this.config().forceMaterialOrder && !this.items().some(({ stockOrdered }) => stockOrdered > 0)),
  );

  protected readonly factsOf = factsOf;
  protected readonly headerOf = getMaterialGroupHeader;
  protected readonly isFound = (search: string, row: MaterialCollectionItem) =>
    isFound(search, row, row.MaterialMaster.Text);
  protected readonly identify = (_index: number, row: MaterialCollectionItem) => row.MaterialMaster.NR;

  constructor() {
    super();
    titleScreen(this.currentActivity, 'material_list_title');
  }

  protected check(materialNr: number, isChecked: boolean): void {
    const checked = new Set(this.checkedIds());
    if (isChecked) checked.add(materialNr);
    else checked.delete(materialNr);
    this.checkedIds.set(checked);
  }

  protected openOrderActionSheet(): Promise<void> {
    return this.actions.open(this.checkedIds().size > 0 ? this.config().orderTypes : null, {
      order: (type) => void this.order(false, type),
      restock: () => void this.order(true),
      deselect: () => this.checkedIds.set(new Set()),
    });
  }

  /** What the technician looks up among the orders leads back to them. */
  protected async openOrders(): Promise<void> {
    const materialNr = await this.modals.showOrders(this.config().viewMaterialOrdersType);
    if (materialNr === undefined) return;
    if (await this.openDetails(materialNr)) await this.openOrders();
  }

  /** False when the details were left beside their button. */
  protected openDetails(materialNr: number): Promise<boolean> {
    return this.modals.showDetails(materialNr, this.oxelActivity());
  }

  protected async confirmContinueWorkflow(): Promise<void> {
    const { allowFinishTaskQuery: query } = this.config();
    if (Array.isArray(query) && query.length) {
      const question = this.texts.getCustomTextValue(query, { parentGuid: this.parentGuid() });
      if (!(await this.questions.yesNo(question))) return;
    }
    this.finishTask();
  }

  private async order(isRestockList: boolean, orderType?: MaterialOrderType): Promise<void> {
    const { useTeamFilterForMaterialRestockList, useServiceTaskToSendOrders, viewMaterialOrders } =
      this.config();
    const { keepSelection, orderSent } = await this.modals.order({
      checkedMaterialNrs: this.checkedIds(),
      getOrderList: isRestockList,
      useTeamFilter: useTeamFilterForMaterialRestockList,
      orderType,
      // Who looks back at the step is past the operation that sends them.
      skipMaterialOrderRequest: useServiceTaskToSendOrders && !this.isOver(),
    });
    if (!keepSelection) this.checkedIds.set(new Set());
    if (!orderSent || !viewMaterialOrders) return;
    if (await this.questions.yesNo('material_query_open_orders')) await this.openOrders();
  }
}
