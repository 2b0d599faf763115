import { inject, Injectable } from '@angular/core';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { SyncContextService } from '../../../sync/data/sync-context.service';

/**
 * A call opened for a customer may be none of the day's. Where the application ended before it was stored, the server is
 * asked for it once more.
 */
@Injectable({ providedIn: 'root' })
export class LoadedCallsService implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly dataService = inject(DataService);
  private readonly syncContext = inject(SyncContextService);

  init(): void {
    const missing = this.syncContext
      .getCallsOfCustomers()
      .filter((callNr) => !this.entityData.getById('Task', callNr));
    for (const callNr of missing) void this.dataService.loadCallById(Number(callNr));
  }
}
