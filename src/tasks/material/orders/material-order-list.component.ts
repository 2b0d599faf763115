import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { titleScreen } from '../../../widgets/header/title-screen';
import type { MaterialOrdersType } from './material-order-rows';
import { MaterialOrdersComponent } from './material-orders.component';

interface MaterialOrderListConfig {
  readonly viewMaterialOrdersType: MaterialOrdersType;
}

/** The orders as a screen of its own. It is left by the process around it. */
@Component({
  selector: 'oxel-material-order-list',
  imports: [MaterialOrdersComponent],
  template: `
    @if (oxelActivity()) {
      <oxel-material-orders
        [parentGuid]="parentGuid()"
        [materialOrdersType]="config().viewMaterialOrdersType"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      box-sizing: border-box;
      height: 100%;
      padding-top: calc(var(--oxel-content-top) - var(--size-M));
      background: var(--look-paper);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialOrderListComponent extends UserTaskBaseComponent<MaterialOrderListConfig> {
  protected readonly config = computed((): MaterialOrderListConfig => ({
    viewMaterialOrdersType: 'ALL_MATERIAL_ORDERS',
    ...this.configs(),
  }));

  constructor() {
    super();
    titleScreen(this.currentActivity, 'material_open_orders_button');
  }
}
