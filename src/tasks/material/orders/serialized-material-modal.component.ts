/*
 * Turns each serial number that is entered into a local posting of quantity 1 for the active
 * engineer. What is shown derives from store signals: a booking changes the postings, and the
 * pieces and the limit follow from them. Entries end in add, which refuses blanks, duplicates and
 * pieces beyond what remains; takeMatch and takeEnter stand before it to keep one entry from
 * arriving twice. Removing a piece sets the quantity of its posting to 0.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import type { MaterialPosting } from '../../../core/entities/entity-types';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { ScannerAreaComponent } from '../../../platform/scanner/scanner-area.component';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MaterialModalComponent } from '../list/material-modal.component';
import { MaterialUnderWay } from '../records/material-under-way';
import { MaterialBookings } from '../service/material-bookings';

/**
 * Books the pieces that have arrived for an order, each by its serial number. Every piece is stored as soon as it is
 * entered: however the page is left, nothing has to be entered again.
 */
@Component({
  selector: 'oxel-serialized-material-modal',
  imports: [
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonToolbar,
    MaterialModalComponent,
    ScannerAreaComponent,
    TranslocoPipe,
  ],
  templateUrl: './serialized-material-modal.component.html',
  styleUrl: './serialized-material-modal.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SerializedMaterialModalComponent {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly alerts = inject(AlertService);
  private readonly modals = inject(ModalController);
  private readonly bookings = inject(MaterialBookings);
  private readonly underWay = inject(MaterialUnderWay);

  readonly orderNr = input.required<number>();
  readonly parentGuid = input('');

  protected readonly scanner = viewChild.required(ScannerAreaComponent);
  private readonly postings = this.store.selectSignal(selectEntityList('MaterialPosting'));
  private readonly knownPieces = this.store.selectSignal(selectEntityList('Material'));
  private readonly orders = this.store.selectSignal(selectEntityList('MaterialOrder'));

  private readonly order = computed(() => this.orders().find(({ NR }) => NR === this.orderNr()));
  /**
   * Holds the server's pieces and the local ones alike, so add finds a duplicate within the order
   * wherever it came from.
   */
  protected readonly pieces = computed(() =>
    this.postings().filter(({ OrderNr, SerialNo }) => OrderNr === this.orderNr() && SerialNo),
  );
  /** What the server has taken is off the order already. */
  private readonly isFull = computed(
    () => this.pieces().filter(({ NR }) => NR < 0).length >= (this.order()?.Remaining ?? 0),
  );
  /**
   * An object with the same text as key and value, so a serial number that is held twice is
   * suggested once.
   */
  protected readonly suggestions = computed(() => {
    const materialNr = this.order()?.MaterialMasterNr;
    const serials = this.knownPieces().flatMap(({ MaterialMaster, SerialID }) =>
      MaterialMaster === materialNr && SerialID ? [SerialID] : [],
    );
    return Object.fromEntries(serials.map((serial) => [serial, serial]));
  });

  /**
   * Refreshed by add and remove after a change. add doesn't rely on it and checks the limit
   * itself.
   */
  protected readonly isInputDisabled = signal(false);
  protected readonly isScanning = signal(false);
  /**
   * The text that the last match handed to add, kept until the next Enter.
   */
  private lastMatch = '';

  protected isRemovable({ NR }: MaterialPosting): boolean {
    return this.underWay.isOnlyHere('MaterialPosting', NR);
  }

  /** The field has completed the text to a piece that is known. */
  protected takeMatch(serial: string): void {
    this.lastMatch = serial;
    this.add(serial);
  }

  /** Who presses Enter behind a match means the same piece. */
  protected takeEnter(serial: string): void {
    // For example, a match on AC-2001 books it, and the Enter with AC-2001 is then ignored. The
    // memory is cleared either way, so a second Enter with AC-2001 reaches add and gets the
    // duplicate alert.
    const isMatch = serial === this.lastMatch;
    this.lastMatch = '';
    if (!isMatch) this.add(serial);
  }

  protected async remove({ NR }: MaterialPosting): Promise<void> {
    if (!(await this.alerts.yesNo('material_serial_number_remove_query'))) return;
    // A quantity of 0 takes the posting off the list and frees a place, so isFull has to be read
    // after it.
    this.bookings.setQuantity(NR, 0);
    this.isInputDisabled.set(this.isFull());
  }

  protected switchScan(mode: unknown): void {
    this.isScanning.set(mode === 'camera');
  }

  protected close(): void {
    void this.modals.dismiss({ openDetails: false });
  }

  protected add(text: string): void {
    const serial = text.trim();
    const order = this.order();
    // Without an order there is nothing to post to, so the input is dropped without a message.
    if (!serial || !order) return;
    // Comes before the limit, so that a known number on a full order is reported as a duplicate.
    // Apart from the trimmed blanks the comparison is exact: 'b-1' is not 'B-1'.
    if (this.pieces().some(({ SerialNo }) => SerialNo === serial)) {
      return void this.alerts.alert('material_serial_number_already_exists');
    }
    // With Remaining 2, the local postings -1 and -2 fill the order. An order without a Remaining
    // counts as full from the start.
    if (this.isFull()) return void this.alerts.alert('material_serial_number_max_amount_added');
    const engineer = this.entityData.getActive({ parentGuid: this.parentGuid() }, 'Engineer');
    this.bookings.createLocalMaterialPosting(order, order.MaterialMasterNr ?? 0, 1, engineer, serial);
    this.isInputDisabled.set(this.isFull());
  }
}
