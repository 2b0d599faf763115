import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { Observable } from 'rxjs';
import type { Customer } from '../../core/entities/entity-types';
import { filterTruthy } from '../../core/utility/functions/streams';
import { selectEntityById } from '../../state/entities/entities.selectors';
import { SetProcessTitle } from '../../state/oxel/oxel-engine.actions';
import { EntityDataService } from '../../sync/data/entity-data.service';

/** What the screens about customers share. */
@Injectable({ providedIn: 'root' })
export class CustomerService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);

  /** Says nothing for as long as there is no such customer. */
  loadCustomerById(nr: number): Observable<Customer> {
    return this.store.select(selectEntityById('Customer', nr)).pipe(filterTruthy());
  }

  selectActiveCustomer(parentGuid: string): Observable<Customer | null> {
    return this.entityData.selectActive({ parentGuid }, 'Customer');
  }

  /**
   * Stores a customer whom somebody works for: he need not be one of the day's, and after a restart without network nothing
   * that is entered for him could be written.
   */
  keep(customer: Customer): void {
    this.entityData.doUpsert('Customer', customer, {});
  }

  setProcessTitle(guid: string, title = ''): void {
    this.store.dispatch(new SetProcessTitle(guid, title));
  }
}
