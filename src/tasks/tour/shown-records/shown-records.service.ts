import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import type { Subscription } from 'rxjs';
import { betweenActions } from '../../../state/between-actions';
import { selectActiveId } from '../../../state/entities/entities.selectors';
import { selectContextEntityChain } from '../../../state/oxel/context-entity-chain';
import { selectCurrentProcessGuid, selectOxelState } from '../../../state/oxel/oxel.selectors';
import { walkDown } from '../../../state/oxel/process-chain';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** The innermost process shown in place of another; on the main line the root process. */
const selectShownLine = createSelector([selectOxelState], ({ instances, currentProcess }) => {
  const left = walkDown(instances, currentProcess).findLast((process) => process.activeParallelProcess);
  return left?.activeParallelProcess ?? currentProcess;
});

/**
 * Beside his tour the technician looks at earlier ones, or at a call of tomorrow. When he turns to another line of work
 * its own tour and call become the active ones again: a break is one of today, whatever he has looked at before.
 */
@Injectable({ providedIn: 'root' })
export class ShownRecordsService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private following?: Subscription;

  init(): void {
    this.forget();
    this.following = this.store
      .select(selectShownLine)
      // The engine first puts down the records of a line that has ended.
      .pipe(betweenActions())
      .subscribe(() => this.activateRecords());
  }

  forget(): void {
    this.following?.unsubscribe();
  }

  private activateRecords(): void {
    const shown = this.store.selectSnapshot(selectCurrentProcessGuid());
    const chain = this.store.selectSnapshot(selectContextEntityChain(shown));
    // The innermost process stands last.
    const records = new Map(chain.map(({ entityName, entityId }) => [entityName, entityId]));
    for (const [entityName, id] of records) {
      const isActive = this.store.selectSnapshot(selectActiveId(entityName)) === id;
      if (!isActive && this.entityData.getById(entityName, id)) this.entityData.setActiveId(entityName, id);
    }
  }
}
