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
    const drafts = begun.map(([name, value]) => ({ name, value, about: [['Task', name]] as const }));
    void this.drafts.keep(kind, drafts);
    void this.drafts.forget(
      kind,
      others.map(([name]) => name),
    );
  }
}

/** How far any other call has come, the office knows as well. */
function isDelivery(visit: CallProcessRecord): boolean {
  return !isEmptyObject(omitKeys(visit, ['wasUnderWay', 'postponedAt']));
}
