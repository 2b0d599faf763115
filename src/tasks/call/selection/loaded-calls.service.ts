import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { SyncContext } from '../../../core/entities/sync-context';
import { InstanceState, isProcessInstance } from '../../../state/oxel/instances';
import { selectInstances } from '../../../state/oxel/oxel.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { SyncContextService } from '../../../sync/data/sync-context.service';

/**
 * A call opened for a customer may be none of the day's, and isn't stored before something changes in it: after a
 * restart the server is asked for it once more.
 */
@Injectable({ providedIn: 'root' })
export class LoadedCallsService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly dataService = inject(DataService);
  private readonly syncContext = inject(SyncContextService);

  init(): void {
    const missing = Object.values(this.store.selectSnapshot(selectInstances))
      .filter(isProcessInstance)
      .filter(({ impl, state }) => impl === 'call-process' && state === InstanceState.ACTIVE)
      .filter((process) => this.syncContext.getContextOf(process) === SyncContext.CustomerBase)
      .filter(({ entityId }) => !this.entityData.getById('Task', entityId));
    for (const { entityId } of missing) if (entityId) void this.dataService.loadCallById(Number(entityId));
  }

  forget(): void {}
}
