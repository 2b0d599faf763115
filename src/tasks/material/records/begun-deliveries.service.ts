import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { Subscription } from 'rxjs';
import { isEmptyObject, omitKeys } from '../../../core/utility/records/records';
import { TakeUpCalls } from '../../../state/call-process/call-process.actions';
import type {
  CallProcessRecord,
  CallProcessStateModel,
} from '../../../state/call-process/call-process-state.model';
import { selectCallProcesses } from '../../../state/call-process/call-process.selectors';
import { selectEntityById } from '../../../state/entities/entities.selectors';
import { selectIsCallOver } from '../../../state/entities/is-call-over';
import { Drafts } from '../../../storage/drafts/drafts';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';

const kind = 'begunDeliveries';

/**
 * Goes on after a logout with the packages that were unloaded, and doesn't prepare a delivery anew that the customer has
 * refused.
 */
@Injectable({ providedIn: 'root' })
export class BegunDeliveriesService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly drafts = inject(Drafts);

  init(): Subscription {
    const begun = this.drafts.all<CallProcessRecord>(kind).map(({ name, value }) => [name, value]);
    this.store.dispatch(new TakeUpCalls(Object.fromEntries(begun)));
    return this.store.select(selectCallProcesses).subscribe((calls) => this.keep(calls));
  }

  private keep(calls: CallProcessStateModel['calls']): void {
    const visits = Object.entries(calls);
    const begun = visits.filter(([, visit]) => isDelivery(visit));
    const others = visits.filter(([, visit]) => !isDelivery(visit));
    const drafts = begun.map(([name, value]) => ({
      name,
      value,
      about: [['Task', name]] as const,
      isDone: this.isOver(name),
    }));
    void this.drafts.keep(kind, drafts);
    void this.drafts.forget(
      kind,
      others.map(([name]) => name),
    );
  }

  /** Undefined for a call that isn't on the device any more: it stays as it was. */
  private isOver(callNr: string): boolean | undefined {
    const isHere = this.store.selectSnapshot(selectEntityById('Task', callNr)) !== null;
    return isHere ? this.store.selectSnapshot(selectIsCallOver(callNr)) : undefined;
  }
}

/** How far any other call has come, the office knows as well. */
function isDelivery(visit: CallProcessRecord): boolean {
  return !isEmptyObject(omitKeys(visit, ['wasUnderWay', 'postponedAt']));
}
