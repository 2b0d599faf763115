import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
  type OnInit,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonItem } from '@ionic/angular/ion-item';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectEntityGroups, selectEntityList } from '../../../state/entities/entities.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { DeletableRowComponent } from '../../../widgets/deletable-row/deletable-row.component';
import type { AmountChange } from '../list/amount-change';
import { GroupedListComponent } from '../../../widgets/grouped-list/grouped-list.component';
import { MaterialCatalogue } from '../records/material-catalogue';
import { MaterialUnderWay } from '../records/material-under-way';
import { roundQuantity } from '../records/quantities';
import { MaterialBookings } from '../service/material-bookings';
import { MaterialService } from '../service/material.service';
import { LastCall } from './last-call';
import { MaterialOrderItemComponent } from './material-order-item.component';
import {
  isForVan,
  type MaterialOrderRow,
  materialOrderRows,
  type MaterialOrdersType,
} from './material-order-rows';

/** The orders of material. What arrives is booked onto the van here. */
@Component({
  selector: 'oxel-material-orders',
  imports: [
    DeletableRowComponent,
    IonItem,
    IonSelect,
    IonSelectOption,
    GroupedListComponent,
    MaterialOrderItemComponent,
    TranslocoPipe,
  ],
  templateUrl: './material-orders.component.html',
  styleUrls: ['../../../theme/page.css', './material-orders.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialOrdersComponent implements OnInit {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertService);
  private readonly catalogue = inject(MaterialCatalogue);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly bookings = inject(MaterialBookings);
  private readonly materials = inject(MaterialService);
  private readonly lastCall = inject(LastCall);
  private readonly language = toSignal(inject(LocalizationService).translationChanged);

  /** Without one the records of the process at hand count. */
  readonly parentGuid = input('');
  /** "ALL_MATERIAL_ORDERS" lets the technician choose. */
  readonly materialOrdersType = input<MaterialOrdersType>('ALL_MATERIAL_ORDERS');
  /** Shows the material with this number. */
  readonly openDetails = input<(materialNr: number) => void>();

  protected readonly types = [
    { type: 'ALL_MATERIAL_ORDERS', label: 'all_material_orders' },
    { type: 'MATERIAL_ORDERS_FOR_CALL', label: 'material_orders_for_call' },
    { type: 'MATERIAL_ORDERS_FOR_CAR_STOCK', label: 'material_orders_for_carstock' },
  ] as const;
  protected readonly shownType = linkedSignal(() => this.materialOrdersType());
  /** The select doesn't notice when its options speak another language. */
  protected readonly shownLabel = computed(
    () => this.types.find(({ type }) => type === this.shownType())?.label ?? '',
  );

  private readonly orders = this.store.selectSignal(
    selectEntityGroups(['MaterialMaster', 'MaterialOrder'], 'MaterialOrder'),
  );
  private readonly postings = this.store.selectSignal(selectEntityList('MaterialPosting'));
  private readonly callId = signal<string | undefined>(undefined);

  private readonly rows = computed(() =>
    materialOrderRows(this.orders(), this.postings(), ({ NR }) =>
      this.underWay.isOnlyHere('MaterialPosting', NR),
    ),
  );
  protected readonly shownRows = computed(() => this.rows().filter((row) => this.isShown(row)));
  /** Whatever the list shows at the moment: everything that has arrived is booked together. */
  private readonly unsentPostings = computed(() =>
    this.postings().filter(
      ({ NR, OrderNr = 0, Quantity = 0 }) =>
        OrderNr > 0 && Quantity > 0 && this.underWay.isOnlyHere('MaterialPosting', NR),
    ),
  );
  protected readonly hasNothingToBook = computed(() => this.unsentPostings().length === 0);

  protected readonly dayOf = computed(() => {
    this.language();
    return ({ MaterialOrder: { Timestamp } }: MaterialOrderRow) =>
      Timestamp ? formatWithLocale(Timestamp, 'PPP') : '';
  });
  protected readonly identify = (_index: number, { MaterialOrder }: MaterialOrderRow) => MaterialOrder.NR;

  ngOnInit(): void {
    const call = this.materials.isInCallProcess()
      ? this.entityData.getActive({ parentGuid: this.parentGuid() }, 'Task')
      : null;
    if (call) this.lastCall.id = call.Id;
    this.callId.set(this.lastCall.id);
  }

  protected isDeletable({ MaterialOrder: { NR } }: MaterialOrderRow): boolean {
    return this.underWay.isOnlyHere('MaterialOrder', NR);
  }

  protected async deleteMaterialOrderItem(row: MaterialOrderRow): Promise<void> {
    const isWanted = await this.alerts.yesNo('material_order_delete_local_confirm');
    // The workflow may have sent it while the question was open.
    if (isWanted && this.isDeletable(row)) this.entityData.delete('MaterialOrder', [row.MaterialOrder.NR]);
  }

  /** Sets how much of the order has arrived. */
  protected changeAmount(row: MaterialOrderRow, { actualAmount }: AmountChange): void {
    const { MaterialMaster, MaterialOrder, postings, amountUnderWay } = row;
    const amount = roundQuantity(actualAmount - amountUnderWay);
    const booked = postings.find(({ NR }) => this.underWay.isOnlyHere('MaterialPosting', NR));
    if (booked) return this.bookings.setQuantity(booked.NR, amount);
    if (amount <= 0) return;
    const engineer = this.entityData.getActive({ parentGuid: this.parentGuid() }, 'Engineer');
    this.bookings.createLocalMaterialPosting(MaterialOrder, MaterialMaster.NR, amount, engineer);
  }

  /** Goods arrive for orders that the server knows. */
  protected async openSerialNumbers({ MaterialOrder }: MaterialOrderRow): Promise<void> {
    if (MaterialOrder.NR < 0) return;
    const { SerializedMaterialModalComponent } = await import('./serialized-material-modal.component');
    const modal = await this.modals.create({
      component: SerializedMaterialModalComponent,
      componentProps: { orderNr: MaterialOrder.NR, parentGuid: this.parentGuid() },
      cssClass: 'scanner-modal',
    });
    await modal.present();
  }

  protected async confirmBooking(): Promise<void> {
    if (!(await this.alerts.yesNo('material_confirm_booking_query'))) return;
    await this.materials.sendMaterialBookingRequests(this.unsentPostings());
  }

  private isShown(row: MaterialOrderRow): boolean {
    switch (this.shownType()) {
      case 'MATERIAL_ORDERS_FOR_CALL':
        return this.callId() !== undefined && row.MaterialOrder.TaskID === this.callId();
      case 'MATERIAL_ORDERS_FOR_CAR_STOCK':
        return isForVan(row, this.catalogue.engineerNr());
      default:
        return true;
    }
  }
}
