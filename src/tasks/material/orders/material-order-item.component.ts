import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { EnumMaterialOrderStatus } from '../../../core/entities/enums/material/enum-material-order-status';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import type { AmountChange } from '../list/amount-change';
import { MaterialFactsComponent } from '../list/material-facts.component';
import { MaterialItemComponent } from '../list/material-item.component';
import { type MaterialOrderRow, serialNumbersOf } from './material-order-rows';

const {
  enummaterialorderstatus_open,
  enummaterialorderstatus_partiallycomplete,
  enummaterialorderstatus_complete,
} = EnumMaterialOrderStatus;

const targetIcons: Readonly<Record<number, string>> = {
  [EnumMaterialTableType.enummaterialtabletype_engineer]: 'car-outline',
  [EnumMaterialTableType.enummaterialtabletype_store]: 'home-outline',
};

/** One order: the bar at its edge tells how far it is. */
@Component({
  selector: 'oxel-material-order-item',
  imports: [MaterialFactsComponent, MaterialItemComponent, TranslocoPipe],
  templateUrl: './material-order-item.component.html',
  styleUrl: './material-order-item.component.css',
  host: { '[class]': 'progress()' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialOrderItemComponent {
  private readonly language = toSignal(inject(LocalizationService).translationChanged);

  readonly row = input.required<MaterialOrderRow>();
  readonly hasDetails = input(false);
  readonly amountChange = output<AmountChange>();
  readonly serialNumbersClick = output();
  readonly detailsClick = output();

  protected readonly order = computed(() => this.row().MaterialOrder);
  protected readonly material = computed(() => this.row().MaterialMaster);
  protected readonly isOnServer = computed(() => this.order().NR >= 0);
  protected readonly targetIcon = computed(() => targetIcons[this.order().ToType ?? 0]);
  protected readonly facts = computed(() => [
    { label: 'material_booking_ordered', value: this.order().Quantity },
    { label: 'material_booking_open', value: this.row().open },
  ]);
  protected readonly time = computed(() => {
    this.language();
    const { Timestamp } = this.order();
    return Timestamp ? formatWithLocale(Timestamp, 'p') : '';
  });
  /** "0" means that the order is for no call. */
  protected readonly callId = computed(() => {
    const { TaskID } = this.order();
    return TaskID === '0' ? '' : TaskID;
  });
  protected readonly pieces = computed(() => {
    const row = this.row();
    const hasPieces = row.postings.some(({ SerialNo }) => SerialNo);
    if (!this.material().HasSerialNumber || !hasPieces) return null;
    return { used: serialNumbersOf(row, false), local: serialNumbersOf(row, true) };
  });

  protected readonly progress = computed(() => {
    switch (this.order().Status) {
      case enummaterialorderstatus_open:
        return this.isOnServer() ? 'open' : 'unsent';
      case enummaterialorderstatus_partiallycomplete:
        return 'partial';
      case enummaterialorderstatus_complete:
        return 'complete';
      default:
        return '';
    }
  });
}
