import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { LeftValuesService } from '../../../layout/form/left-values.service';
import { TakeUpCalls } from '../../../state/call-process/call-process.actions';
import type { CallProcessStateModel } from '../../../state/call-process/call-process-state.model';
import { selectCallProcesses } from '../../../state/call-process/call-process.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';

type Calls = CallProcessStateModel['calls'];

const settingName = 'begunDeliveries';

/**
 * Goes on after a logout with the packages that were unloaded, and doesn't prepare a delivery anew that the customer has
 * refused.
 */
@Injectable({ providedIn: 'root' })
export class BegunDeliveriesService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly leftValues = inject(LeftValuesService);

  constructor() {
    this.leftValues.gatherAlso(settingName, () => this.store.selectSnapshot(selectCallProcesses));
  }

  init(): void {
    const left = this.leftValues.takeBack<Calls>(settingName) ?? {};
    const ofToday = Object.entries(left).filter(([callNr]) => this.entityData.getById('Task', callNr));
    if (ofToday.length) this.store.dispatch(new TakeUpCalls(Object.fromEntries(ofToday)));
  }

  forget(): void {}
}
