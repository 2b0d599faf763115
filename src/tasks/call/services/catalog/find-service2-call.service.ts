import { inject, Injectable } from '@angular/core';
import type { SCService2Call } from '../../../../core/entities/entity-types';
import { EntityDataService } from '../../../../sync/data/entity-data.service';

@Injectable({ providedIn: 'root' })
export class FindService2CallService {
  private readonly entityData = inject(EntityDataService);

  /** The first booking of the service on the call, also one of no amount. */
  findService2CallByServiceNr(serviceNr: number, parentGuid: string): SCService2Call | undefined {
    return this.entityData
      .getEntitiesByContext({ parentGuid }, 'SCService2Call')
      .find(({ ServiceNr }) => ServiceNr === serviceNr);
  }
}
