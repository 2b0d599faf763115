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
import { isPlainObject } from '../../../core/utility/values/type-tests';
import { createConditionPredicate } from '../../../expressions/conditions/entity-group-rows';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectEntityGroups } from '../../../state/entities/entities.selectors';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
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
import { type CarStockRow, carStockRows } from './car-stock-rows';
import { okButton } from './ok-button';
import { selectPostingsOnCall } from './postings-on-call';

/** Takes material from the van for the call. */
@Component({
  selector: 'oxel-car-stock-modal',
  imports: [
    MaterialItemComponent,
    GroupedListComponent,
    MaterialModalComponent,
    QuantityPipe,
    TranslocoPipe,
    UserTaskFooterComponent,
  ],
  template: `
    <oxel-material-modal heading="material_carstock_title" [hasWayBack]="false">
      <oxel-grouped-list
        data-test-id="car-stock-modal-component-list"
        emptyText="material_carstock_empty"
        [items]="rows()"
        [itemHeight]="60"
        [headerFn]="headerOf"
        [searchFn]="isFound"
        [trackByFn]="identify"
      >
        <ng-template #itemTemplate let-row>
          <oxel-material-item [material]="row.MaterialMaster">
            {{ 'material_booking_amount' | transloco }}: <strong>{{ row.stockQuantity | quantity }}</strong>
            <oxel-amount
              end
              [attr.aria-label]="row.MaterialMaster.Name"
              [dataId]="row.MaterialMaster.NR"
              [minAmount]="row.settled"
              [maxAmount]="row.highest"
              [manualInput]="true"
              [useFloatingPoint]="useFloatingPointInput()"
              [skipEmitOnBlur]="true"
              [actualAmount]="row.Quantity"
              (changeAmount)="change(row, $any($event).detail)"
            />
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
export class CarStockModalComponent {
  private readonly store = inject(Store);
  private readonly modals = inject(ModalController);
  private readonly catalogue = inject(MaterialCatalogue);
  private readonly van = inject(VanStock);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly bookings = inject(MaterialBookings);
  private readonly mistakes = inject(WorkflowMistakesService);

  readonly parentGuid = input('');
  readonly useFloatingPointInput = input(false);
  /** Leaves out what isn't meant for this step. */
  readonly materialGroupFilter = input<ConditionNode>();

  private readonly known = this.store.selectSignal(
    selectEntityGroups(['MaterialStock', 'MaterialMaster', 'MaterialGroup'], 'MaterialStock'),
  );
  private readonly stocks = computed(() => [...this.known(), ...this.van.newOnes()]);
  private readonly offered = computed(() => {
    const filter = this.materialGroupFilter();
    if (!isPlainObject(filter)) return this.stocks();
    const isOffered = createConditionPredicate(filter);
    return this.stocks().filter((row) => this.mistakes.orElse(() => isOffered(row), true));
  });
  private readonly postings = selectPostingsOnCall(this.store, this.parentGuid);
  protected readonly rows = computed(() =>
    carStockRows(
      this.offered(),
      this.catalogue.engineerNr(),
      this.van.changes(),
      this.postings(),
      ({ NR }) => !this.underWay.isOnlyHere('MaterialPosting', NR),
    ),
  );

  protected readonly buttons = [okButton];
  protected readonly headerOf = getMaterialGroupHeader;
  protected readonly isFound = (search: string, row: CarStockRow) => isFound(search, row);
  protected readonly identify = (_index: number, row: CarStockRow) => row.MaterialStock.NR;

  protected change({ MaterialMaster }: CarStockRow, { actualAmount }: AmountChange): void {
    void this.bookings.takeFromVan(this.parentGuid(), MaterialMaster.NR, actualAmount);
  }

  protected close(): void {
    void this.modals.dismiss();
  }
}
