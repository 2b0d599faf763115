import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { switchMap } from 'rxjs';
import { isSetDate, isValidDate } from '../../../core/dates/date-tests';
import type { Customer } from '../../../core/entities/entity-types';
import { DateFormatter } from '../../../platform/format/date-formatter';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { CustomerService } from '../customer.service';
import { ModalPageComponent } from '../parts/modal-page.component';
import { cityLine } from './customer-address';

/** In the order in which they are shown. */
const extractFields: readonly (readonly [field: keyof Customer, label: string])[] = [
  ['ContactPerson', 'customer_details_contact_person'],
  ['Phone', 'customer_details_phone'],
  ['Mobile', 'customer_details_mobile'],
  ['Mail', 'customer_details_mail'],
  ['Fax', 'customer_details_fax'],
  ['Info', 'customer_details_info'],
  ['EntryDate', 'customer_details_entry_date'],
  ['ChangeDate', 'customer_details_change_date'],
  ['LastVisit', 'customer_details_last_visit'],
];

/** What is known of a customer. */
@Component({
  selector: 'oxel-customer-detail-modal',
  imports: [ModalPageComponent, TranslocoPipe],
  template: `
    <oxel-modal-page heading="customer_details_header_label" [buttons]="buttons" (press)="close()">
      @if (customer(); as customer) {
        <header>
          <h2>{{ customer.Name }}</h2>
          <div>{{ customer.Street }}</div>
          <div>{{ cityLine(customer) }}</div>
        </header>
        <dl>
          @for (row of rows(); track row.label) {
            <dt>{{ row.label | transloco }}</dt>
            <dd>{{ row.value }}</dd>
          }
        </dl>
      }
    </oxel-modal-page>
  `,
  styles: `
    header,
    dl {
      margin: 0 var(--look-page-side);
      padding: var(--size-L) 0;
    }

    header {
      border-bottom: 1px solid var(--look-line);
    }

    h2 {
      margin: 0;
      font: var(--look-text-heading);
      overflow-wrap: break-word;
      hyphens: auto;
    }

    dt {
      font: var(--look-text-label);
    }

    dd {
      margin: 0 0 var(--size-L);
      font: var(--look-text-body);
      overflow-wrap: break-word;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomerDetailModalComponent {
  private readonly modals = inject(ModalController);
  private readonly customers = inject(CustomerService);
  private readonly dates = inject(DateFormatter);

  readonly customerId = input.required<number>();

  protected readonly buttons: readonly FooterButton[] = [
    { id: 'close_button', label: 'customer_list_close_button_label', fill: 'outline', expand: undefined },
  ];
  protected readonly cityLine = cityLine;
  protected readonly customer = toSignal(
    toObservable(this.customerId).pipe(switchMap((nr) => this.customers.loadCustomerById(nr))),
  );
  protected readonly rows = computed(() => {
    const customer = this.customer();
    return customer ? getCustomerFields(customer, (date) => this.dates.formatDateTime(date)) : [];
  });

  protected close(): void {
    void this.modals.dismiss();
  }
}

export interface CustomerDetail {
  /** A translation key. */
  readonly label: string;
  readonly value: string;
}

export function getCustomerFields(
  customer: Customer,
  formatDate: (date: Date) => string,
): readonly CustomerDetail[] {
  return extractFields.flatMap(([field, label]) => {
    const value = customer[field];
    if (isSetDate(value)) return [{ label, value: formatDate(value) }];
    return value && !isValidDate(value) ? [{ label, value: String(value) }] : [];
  });
}
