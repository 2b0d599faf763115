import { inject, Injectable } from '@angular/core';
import type { SCService2Call } from '../../../../core/entities/entity-types';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { isBooked } from '../bookings/booked-service';

@Injectable({ providedIn: 'root' })
export class FindService2CallService {
  private readonly entityData = inject(EntityDataService);

  /** The booking whose amount the catalogue shows: the first that has one, else any of the service on the call. */
  findService2CallByServiceNr(serviceNr: number, parentGuid: string): SCService2Call | undefined {
    const ofService = this.entityData
      .getEntitiesByContext({ parentGuid }, 'SCService2Call')
      .filter(({ ServiceNr }) => ServiceNr === serviceNr);
    return ofService.find((SCService2Call) => isBooked({ SCService2Call })) ?? ofService[0];
  }
}
