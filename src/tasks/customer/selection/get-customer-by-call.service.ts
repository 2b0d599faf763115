/*
 * Makes the customer of the active call the active one and finishes the step with that record.
 * Without a call, a customer number or a matching record, it finishes with an empty output and
 * leaves the active customer as it was.
 */
import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** Turns to the customer of the call. */
@Injectable({ providedIn: 'root' })
export class GetCustomerByCallService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);

  async run(guid: string, parentGuid: string): Promise<void> {
    const call = this.entityData.getActive({ parentGuid }, 'Task');
    const customer = call?.CustomerNr ? this.entityData.getById('Customer', call.CustomerNr) : null;
    if (customer) this.entityData.setActiveId('Customer', customer.Nr, parentGuid);
    this.finishTask(guid, customer ? { Customer: customer } : {});
  }
}
