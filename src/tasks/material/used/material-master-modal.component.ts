import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
} from '@angular/core';
import { Store } from '@ngxs/store';
import { TranslocoPipe } from '@jsverse/transloco';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { UserTaskFooterComponent } from '../../../widgets/footer/user-task-footer.component';
import type { AmountChange } from '../list/amount-change';
import { MaterialItemComponent } from '../list/material-item.component';
import { GroupedListComponent } from '../../../widgets/grouped-list/grouped-list.component';
import { MaterialModalComponent } from '../list/material-modal.component';
import { QuantityPipe } from '../list/quantity.pipe';
import { MaterialCatalogue } from '../records/material-catalogue';
import { getMaterialGroupHeader, isFound } from '../records/material-row';
import { MaterialUnderWay } from '../records/material-under-way';
import { VanStock } from '../records/van-stock';
import { MaterialBookings } from '../service/material-bookings';
import { type MaterialMasterRow, materialMasterRows } from './material-master-rows';
import { okButton } from './ok-button';
import { selectPostingsOnCall } from './postings-on-call';

/** Books any material on the call: from the van what is there, the rest without a stock. */
@Component({
  selector: 'oxel-material-master-modal',
  imports: [
    MaterialItemComponent,
    GroupedListComponent,
    MaterialModalComponent,
    QuantityPipe,
    TranslocoPipe,
    UserTaskFooterComponent,
  ],
  template: `
    <oxel-material-modal heading="material_list_title" [hasWayBack]="false">
      <oxel-grouped-list
        emptyText="material_no_list_items"
        [items]="rows()"
        [itemHeight]="75"
        [headerFn]="headerOf"
        [searchFn]="isFound"
        [trackByFn]="identify"
      >
        <ng-template #itemTemplate let-row>
          <oxel-material-item [material]="row.MaterialMaster">
            {{ 'material_carstock_label' | transloco }}: <strong>{{ row.stockQuantity | quantity }}</strong>
            @if (row.MaterialMaster.HasSerialNumber) {
              <oxel-icon end class="piece" name="barcode-outline" size="medium" />
            } @else {
              <oxel-amount
                end
                [attr.aria-label]="row.MaterialMaster.Name"
                [dataId]="row.MaterialMaster.NR"
                [minAmount]="row.settled"
                [manualInput]="true"
                [useFloatingPoint]="useFloatingPointInput()"
                [skipEmitOnBlur]="true"
                [actualAmount]="row.Quantity"
                (changeAmount)="change(row, $any($event).detail)"
              />
            }
          </oxel-material-item>
        </ng-template>
      </oxel-grouped-list>
      <oxel-user-task-footer footer [buttons]="buttons" (footerButtonClick)="close()" />
    </oxel-material-modal>
  `,
  styleUrl: './picker.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialMasterModalComponent {
  private readonly modals = inject(ModalController);
  private readonly catalogue = inject(MaterialCatalogue);
  private readonly van = inject(VanStock);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly bookings = inject(MaterialBookings);

  readonly parentGuid = input('');
  readonly useFloatingPointInput = input(false);

  private readonly postings = selectPostingsOnCall(inject(Store), this.parentGuid);
  protected readonly rows = computed(() =>
    materialMasterRows(
      this.catalogue.materials(),
      this.van.quantities(),
      this.postings(),
      ({ NR }) => !this.underWay.isOnlyHere('MaterialPosting', NR),
    ),
  );

  protected readonly buttons = [{ ...okButton, id: 'closeModalButton' }];
  protected readonly headerOf = getMaterialGroupHeader;
  protected readonly isFound = (search: string, row: MaterialMasterRow) => isFound(search, row);
  protected readonly identify = (_index: number, row: MaterialMasterRow) => row.MaterialMaster.NR;

  protected change({ MaterialMaster }: MaterialMasterRow, { actualAmount }: AmountChange): void {
    void this.bookings.setQuantityOnCall(this.parentGuid(), MaterialMaster.NR, actualAmount);
  }

  protected close(): void {
    void this.modals.dismiss();
  }
}
