import { inject, Injectable } from '@angular/core';
import { filter, type Subscription, take } from 'rxjs';
import type { Task } from '../../core/entities/entity-types';
import { isReportedDone } from '../../core/entities/is-reported-done';
import { DatabaseService } from '../../storage/database.service';
import { Drafts } from '../../storage/drafts/drafts';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { RemovedProcessService } from '../../sync/data/removed-process.service';
import { UnsentEntriesService } from './unsent-entries.service';

const kind = 'leftCalls';

/**
 * Knows what the technician had entered for his calls when he logged out. The office may give one to somebody else before
 * he is back, and then he is told what is lost, as he would have been while he was logged in.
 */
@Injectable({ providedIn: 'root' })
export class LeftCallsService implements WorkCompanion {
  private readonly drafts = inject(Drafts);
  private readonly entityData = inject(EntityDataService);
  private readonly entries = inject(UnsentEntriesService);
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
        value: this.entries.describe(this.entries.ofCall(Nr)),
        about: [['Task', Nr]] as const,
      }));
    void this.drafts.keep(
      kind,
      left.filter(({ value }) => value.length),
    );
  }

  /** What is gone is forgotten with the rest of its call, once he has read it. */
  private compare(): void {
    const left = this.drafts.all<readonly string[]>(kind);
    const isHere = ({ name }: { readonly name: string }) => !!this.entityData.getById('Task', Number(name));
    const namesHere = left.filter(isHere).map(({ name }) => name);
    void this.drafts.forget(kind, namesHere);
    const gone = left.filter((call) => !isHere(call));
    const calls = gone.map(({ name }) => Number(name));
    const losses = gone.flatMap(({ value }) => value);
    if (gone.length) this.removedProcesses.tellGone(calls, losses);
  }

  /** Calls of customers and of the pool come only when their screens are open. */
  private isOpenOnTour(call: Task): boolean {
    return !isReportedDone(call) && this.entityData.getById('TourData', call.TourNr) !== null;
  }
}
