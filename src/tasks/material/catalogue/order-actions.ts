import { inject, Injectable } from '@angular/core';
import type { ActionSheetButton } from '@ionic/angular';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { sortBy } from '../../../core/utility/records/lists';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { PickerService } from '../../../platform/dialogs/picker.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { ActionSheetController } from '../../../platform/overlays/action-sheet-controller';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MaterialService } from '../service/material.service';
import type { MaterialOrderType } from './material-config';
import { OrderWriter } from './order-writer';

const { enummaterialtabletype_engineer, enummaterialtabletype_store } = EnumMaterialTableType;

interface Actions {
  readonly order: (type?: MaterialOrderType) => void;
  readonly restock: () => void;
  readonly deselect: () => void;
}

/** The sheet that leads to an order, and the choice of the store that it goes to. */
@Injectable({ providedIn: 'root' })
export class OrderActions {
  private readonly sheets = inject(ActionSheetController);
  private readonly localization = inject(LocalizationService);
  private readonly alerts = inject(AlertService);
  private readonly picker = inject(PickerService);
  private readonly entityData = inject(EntityDataService);
  private readonly materials = inject(MaterialService);
  private readonly writer = inject(OrderWriter);

  /** @param orderTypes null while nothing is ticked */
  async open(orderTypes: readonly MaterialOrderType[] | null, actions: Actions): Promise<void> {
    const button = (key: string, handler: () => void): ActionSheetButton => ({
      text: this.localization.translate(key),
      handler,
    });
    const sheet = await this.sheets.create({
      htmlAttributes: { 'aria-label': this.localization.translate('material_order_button_actions') },
      buttons: [
        ...(orderTypes
          ? [
              ...(orderTypes.length
                ? this.buttonsOf(orderTypes, actions)
                : [button('material_order_actionsheet_order_selected', () => actions.order())]),
              button('material_order_actionsheet_reset_selection', actions.deselect),
            ]
          : []),
        button('material_order_actionsheet_get_orderlist', actions.restock),
        { text: this.localization.translate('global_label_button_cancel'), role: 'cancel' },
      ],
    });
    await sheet.present();
  }

  private buttonsOf(orderTypes: readonly MaterialOrderType[], { order }: Actions): ActionSheetButton[] {
    const isOnCall = this.materials.isInCallProcess();
    return orderTypes
      .filter(({ onlyInTask }) => !onlyInTask || isOnCall)
      .map((type) => ({ text: type.label, handler: () => void this.choose(type, order) }));
  }

  private async choose(type: MaterialOrderType, order: Actions['order']): Promise<void> {
    if (type.manualStoreSelect) return this.chooseStore(type, order);
    const isForVan = Number(type.stockToType) === enummaterialtabletype_engineer;
    if (isForVan || this.writer.findStore(type) !== undefined) return order(type);
    await this.alerts.show('no_material_stock_location_configured', {
      buttons: [{ text: 'global_label_button_ok', handler: () => void this.chooseStore(type, order) }],
    });
  }

  private async chooseStore(type: MaterialOrderType, order: Actions['order']): Promise<void> {
    const stores = sortBy(this.entityData.getAllEntityItems('MaterialStockLocation'), 'NR');
    if (!stores.length) return this.alerts.alert('material_order_actionsheet_missingstocklocations_alert');
    const options = stores.map(({ ID = '', Name }) => ({ text: Name || ID, value: ID }));
    const chosen = await this.picker.showPicker(options, 'oxel_enum_material_table_type_store');
    if (!chosen) return;
    order({ ...type, stockToId: String(chosen.value), stockToType: enummaterialtabletype_store });
  }
}
