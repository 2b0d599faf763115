import { AsyncPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  type OnInit,
} from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';
import { EMPTY, type Observable } from 'rxjs';
import { DefaultSCService2Call } from '../../../../core/entities/default-records';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ModalController } from '../../../../platform/overlays/modal-controller';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../../sync/data/record-numbers';
import type { FooterButton } from '../../../../widgets/footer/footer-button';
import { UserTaskFooterComponent } from '../../../../widgets/footer/user-task-footer.component';
import { GroupedListComponent } from '../../../../widgets/grouped-list/grouped-list.component';
import { isReportedByAmount } from '../bookings/booked-service';
import { UnsentBookingsService } from '../bookings/unsent-bookings.service';
import { openServiceDetails } from '../details/open-service-details';
import { ServiceRowComponent } from '../service-row.component';
import { FindService2CallService } from './find-service2-call.service';
import {
  type CatalogEntry,
  type ServiceCatalogConfig,
  ServiceCatalogModalService,
} from './service-catalog-modal.service';

/** Picks services for the call. Every change counts at once: closing confirms and undoes nothing. */
@Component({
  selector: 'oxel-service-catalog-modal',
  imports: [
    AsyncPipe,
    GroupedListComponent,
    IonHeader,
    IonToolbar,
    ServiceRowComponent,
    TranslocoPipe,
    UserTaskFooterComponent,
  ],
  templateUrl: './service-catalog-modal.component.html',
  styleUrl: './service-catalog-modal.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceCatalogModalComponent implements OnInit {
  private readonly catalog = inject(ServiceCatalogModalService);
  private readonly finder = inject(FindService2CallService);
  private readonly entityData = inject(EntityDataService);
  private readonly bookings = inject(UnsentBookingsService);
  private readonly numbers = inject(RecordNumbers);
  private readonly alerts = inject(AlertService);
  private readonly modals = inject(ModalController);

  readonly userTaskConfig = input<ServiceCatalogConfig>({ allowNewServices: false });
  readonly processGuid = input('');

  protected services$: Observable<readonly CatalogEntry[]> = EMPTY;
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'apply_button', label: 'global_label_button_ok', expand: undefined },
  ];
  protected readonly groupOf = ({ SCServiceGroup }: CatalogEntry): string =>
    SCServiceGroup.Name || SCServiceGroup.Id || '';

  ngOnInit(): void {
    this.catalog.initialize(this.userTaskConfig(), this.processGuid());
    this.services$ = this.catalog.getServices();
  }

  protected readonly filterServiceItems = (
    filter: string,
    { SCService, SCServiceGroup }: CatalogEntry,
  ): boolean =>
    [SCService.Name, SCServiceGroup.Name, SCService.Id].some((text) =>
      text?.toLowerCase().includes(filter.toLowerCase()),
    );

  protected readonly trackByFn = (_index: number, { SCService, SCService2Call }: CatalogEntry): string =>
    `${SCService.NR} ${SCService2Call?.NR}`;

  /** Only what is counted can be booked more than once. */
  protected maxAmount({ SCService }: CatalogEntry): number {
    return isReportedByAmount(SCService) ? 999999 : 1;
  }

  protected showServiceInfo({ SCService, SCServiceGroup }: CatalogEntry): Promise<void> {
    return openServiceDetails(this.modals, SCService, SCServiceGroup.Name);
  }

  protected async handleAmountChangeEvent(
    { SCService, SCService2Call }: CatalogEntry,
    amount: number,
  ): Promise<void> {
    const booking =
      SCService2Call ?? this.finder.findService2CallByServiceNr(SCService.NR, this.processGuid());
    if (!booking) return this.createNewService2Call(SCService.NR, amount);
    if (booking.PlannedAmount !== amount) await this.updateService2CallAmount(booking.NR, amount);
  }

  protected closeModal(): void {
    void this.modals.dismiss();
  }

  private async updateService2CallAmount(bookingNr: number, amount: number): Promise<void> {
    if (amount > 0) {
      this.bookings.change(bookingNr, { PlannedAmount: amount });
    } else if (await this.alerts.yesNo('service_list_delete_booking_confirm')) {
      this.remove(this.numbers.current('SCService2Call', bookingNr));
    }
  }

  private remove(bookingNr: number): void {
    if (bookingNr >= 0) return this.bookings.empty(bookingNr);
    this.entityData.delete('SCService2Call', [bookingNr]);
  }

  private createNewService2Call(ServiceNr: number, PlannedAmount: number): void {
    if (PlannedAmount <= 0) return;
    const task = this.entityData.getActive({ parentGuid: this.processGuid() }, 'Task');
    if (!task) throw new Error('active task could not be found');
    const NR = this.entityData.nextTemporaryId('SCService2Call');
    const booking = {
      ...DefaultSCService2Call,
      NR,
      Modified: new Date(),
      TaskNr: task.Nr,
      ServiceNr,
      PlannedAmount,
    };
    this.entityData.draftNew('SCService2Call', [booking], [['Task', task.Nr]]);
  }
}
