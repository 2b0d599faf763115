import { inject, Injectable, type Type } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import type { UserActivity } from '../../../engine/hosting/user-task-base.component';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { MaterialOrdersType } from '../orders/material-order-rows';
import type { MaterialOrderType } from './material-config';

/** What the page for a new order is to offer. */
export interface NewOrder {
  readonly checkedMaterialNrs: ReadonlySet<number>;
  /** Offers what is missing to the minimum stock instead of what is ticked. */
  readonly getOrderList: boolean;
  readonly useTeamFilter: boolean;
  readonly orderType?: MaterialOrderType;
  /** The workflow sends the orders later. */
  readonly skipMaterialOrderRequest: boolean;
}

export interface NewOrderResult {
  readonly keepSelection?: boolean;
  readonly orderSent?: boolean;
}

/** The pages that open over the catalogue. */
@Injectable({ providedIn: 'root' })
export class MaterialModals {
  private readonly modals = inject(ModalController);
  private readonly localization = inject(LocalizationService);

  /** Closed by somebody else, such as a logout, it keeps what is ticked. */
  async order(componentProps: NewOrder): Promise<NewOrderResult> {
    const { MaterialNewOrderModalComponent } = await import('./material-new-order-modal.component');
    const result = await this.open<NewOrderResult>(MaterialNewOrderModalComponent, { ...componentProps });
    return result ?? { keepSelection: true };
  }

  /** The number of the material whose details the technician wants to see. */
  async showOrders(materialOrdersType: MaterialOrdersType): Promise<number | undefined> {
    const { MaterialOrdersModalComponent } = await import('./material-orders-modal.component');
    return this.open<number>(MaterialOrdersModalComponent, { materialOrdersType });
  }

  /** True when they were left by their button. */
  async showDetails(activeMaterialNr: number, activity: UserActivity<object> | null): Promise<boolean> {
    const { MaterialDetailModalComponent } = await import('./material-detail-modal.component');
    const componentProps = { activeMaterialNr, activity };
    // It has no title that could name it.
    const htmlAttributes = { 'aria-label': this.localization.translate('material_list_title') };
    const options = { backdropDismiss: true, htmlAttributes };
    return (await this.open<boolean>(MaterialDetailModalComponent, componentProps, options)) === true;
  }

  private async open<Result>(
    component: Type<unknown>,
    componentProps: Record<string, unknown>,
    options: Partial<ModalOptions> = { backdropDismiss: false },
  ): Promise<Result | undefined> {
    const modal = await this.modals.create({ component, componentProps, ...options });
    await modal.present();
    return (await modal.onDidDismiss<Result>()).data;
  }
}
