import { SlicePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, linkedSignal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import type { Customer } from '../../../core/entities/entity-types';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { UserTaskFooterComponent } from '../../../widgets/footer/user-task-footer.component';
import { titleScreen } from '../../../widgets/header/title-screen';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { ListSearchComponent } from '../../../widgets/infinite-list/list-search.component';
import { cityLine, customerAddress } from './customer-address';

interface CustomerListConfigs {
  /** A tap shows more of the customer in place of choosing him. */
  readonly showDefaultDetails?: boolean;
}

/** The customers of the technician, to be searched and chosen. */
@Component({
  selector: 'oxel-customer-list',
  imports: [InfiniteListComponent, ListSearchComponent, SlicePipe, UserTaskFooterComponent],
  templateUrl: './customer-list.component.html',
  styleUrl: './customer-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomerListComponent extends UserTaskBaseComponent<CustomerListConfigs> {
  private readonly modals = inject(ModalController);

  protected readonly customers$ = this.store.select(selectEntityList('Customer'));
  /** Empty for each new list: the screen may be kept. */
  protected readonly filter = linkedSignal({
    source: () => this.currentActivity()?.guid,
    computation: () => '',
  });
  protected readonly filter$ = toObservable(this.filter);
  protected readonly filterCustomers = filterCustomers;
  protected readonly addressOf = customerAddress;
  protected readonly trackByNr = (_: number, { Nr }: Customer) => Nr;
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'close_button', label: 'customer_list_close_button_label', fill: 'outline', expand: undefined },
  ];

  constructor() {
    super();
    titleScreen(this.currentActivity, 'customer_list_header_title');
  }

  protected onCustomerClick(customer: Customer): void {
    // The first of two quick taps has left the list already.
    if (this.oxelActivity()?.readOnly) return;
    if (this.configs()?.showDefaultDetails) void this.showDefaultDetailsModal(customer.Nr);
    else this.finishTask({ Customer: customer }, customer.Nr);
  }

  protected handleCloseClick(): void {
    this.finishTask({ Customer: null });
  }

  private async showDefaultDetailsModal(customerId: number): Promise<void> {
    const { CustomerDetailModalComponent: component } = await import('./customer-detail-modal.component');
    const modal = await this.modals.create({ component, componentProps: { customerId }, cssClass: 'sheet' });
    await modal.present();
  }
}

/** What is searched may go over from one field to the next. */
export function filterCustomers(filter: string, customer: Customer): boolean {
  const { Name, Street, Phone, ID } = customer;
  const text = [Name, Street, Phone, ID, cityLine(customer)].map((value) => value ?? '').join(' ');
  return text.toLowerCase().includes(filter.toLowerCase());
}
