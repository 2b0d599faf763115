import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { MaterialModalComponent } from '../list/material-modal.component';
import type { MaterialOrdersType } from '../orders/material-order-rows';
import { MaterialOrdersComponent } from '../orders/material-orders.component';

/** Closes with the number of the material whose details are wanted, or without one. */
@Component({
  selector: 'oxel-material-orders-modal',
  imports: [MaterialModalComponent, MaterialOrdersComponent],
  template: `
    <oxel-material-modal heading="material_open_orders_button" (back)="close()">
      <oxel-material-orders [materialOrdersType]="materialOrdersType()" [openDetails]="close" />
    </oxel-material-modal>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialOrdersModalComponent {
  private readonly modals = inject(ModalController);

  readonly materialOrdersType = input.required<MaterialOrdersType>();

  protected readonly close = (materialNr?: number) => void this.modals.dismiss(materialNr);
}
