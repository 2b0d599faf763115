import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { filter, map, switchMap, take } from 'rxjs';
import { filterTruthy } from '../../../core/utility/functions/streams';
import { ActivityLoaderComponent } from '../../../engine/hosting/activity-loader.component';
import { SubProcessBaseComponent } from '../../../engine/hosting/sub-process-base.component';
import { CustomerService } from '../customer.service';

/** Shows what is done for one customer, a step at a time, under the customer's number. */
@Component({
  selector: 'oxel-customer-base-process',
  imports: [ActivityLoaderComponent],
  template: `<oxel-activity-loader [activityInstance]="currentUserActivity()" [parentGuid]="guid()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomerBaseProcessComponent extends SubProcessBaseComponent {
  constructor() {
    super();
    const customers = inject(CustomerService);
    toObservable(this.guid)
      .pipe(
        filter((guid) => guid !== ''),
        switchMap((guid) =>
          customers.selectActiveCustomer(guid).pipe(
            // After a restart he may be loaded anew.
            filterTruthy(),
            take(1),
            map((customer) => ({ guid, customer })),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ guid, customer }) => {
        customers.setProcessTitle(guid, customer.ID);
        customers.keep(customer);
      });
  }
}
