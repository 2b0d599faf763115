import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, type Subscription, take } from 'rxjs';
import type { Task } from '../../core/entities/entity-types';
import { groupBy } from '../../core/utility/records/lists';
import { selectIsCallOver } from '../../state/entities/is-call-over';
import { DatabaseService } from '../../storage/database.service';
import { Drafts } from '../../storage/drafts/drafts';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import { EnteredWork } from '../../sync/data/entered-work';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { RemovedProcessService } from '../../sync/data/removed-process.service';

const kind = 'leftCalls';

/**
 * Knows what the technician had entered for his calls when he logged out. The office may give one to somebody else before
 * he is back, or report it done, and then he is told what is lost: such a call doesn't open any more.
 */
@Injectable({ providedIn: 'root' })
export class LeftCallsService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly drafts = inject(Drafts);
  private readonly entityData = inject(EntityDataService);
  private readonly enteredWork = inject(EnteredWork);
  private readonly removedProcesses = inject(RemovedProcessService);
  private readonly database = inject(DatabaseService);

  /** The login has fetched the calls that are still his. After a restart they are there with the stored records. */
  init(): Subscription {
    return this.database.appStarted.pipe(filter(Boolean), take(1)).subscribe(() => this.compare());
  }

  forget(): void {
    const left = this.entityData
      .getAllEntityItems('Task')
      .filter((call) => this.isOpenOnTour(call))
      .map(({ Nr }) => ({
        name: String(Nr),
        value: this.enteredWork.lossesOf('Task', [Nr]),
        about: [['Task', Nr]] as const,
      }));
    void this.drafts.keep(
      kind,
      left.filter(({ value }) => value.length),
    );
  }

  /** What is lost is forgotten with the rest of its call, once he has read it. */
  private compare(): void {
    const left = this.drafts.all<readonly string[]>(kind);
    const fates = groupBy(left, ({ name }) => this.fateOf(Number(name)));
    const openNames = fates.get('open')?.map(({ name }) => name) ?? [];
    void this.drafts.forget(kind, openNames);
    for (const fate of ['removed', 'done'] as const) {
      const calls = fates.get(fate) ?? [];
      const losses = calls.flatMap(({ value }) => value);
      const callNrs = calls.map(({ name }) => Number(name));
      if (calls.length) this.removedProcesses.tellLost(fate, callNrs, losses);
    }
  }

  private fateOf(callNr: number): 'open' | 'removed' | 'done' {
    if (!this.entityData.getById('Task', callNr)) return 'removed';
    return this.isOver(callNr) ? 'done' : 'open';
  }

  /** Calls of customers and of the pool come only when their screens are open. */
  private isOpenOnTour({ Nr, TourNr }: Task): boolean {
    return !this.isOver(Nr) && this.entityData.getById('TourData', TourNr) !== null;
  }

  private isOver(callNr: number): boolean {
    return this.store.selectSnapshot(selectIsCallOver(callNr));
  }
}
