import { inject, Injectable } from '@angular/core';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { Logout } from '../../state/app/app.actions';
import { findActivity, InstanceState } from '../../state/oxel/instances';
import { FinishActivity } from '../../state/oxel/oxel-engine.actions';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { Drafts } from '../../storage/drafts/drafts';

const kind = 'openReports';

/**
 * Remembers which steps have found their report open. It stays open until the step is done, also when the application ends
 * in between: a customer may have signed it by the time the office closes the call.
 */
@Injectable({ providedIn: 'root' })
export class OpenReports {
  private readonly store = inject(Store);
  private readonly drafts = inject(Drafts);

  constructor() {
    inject(Actions)
      .pipe(ofActionSuccessful(FinishActivity, Logout))
      .subscribe(() => this.forgetDone());
  }

  has(step: string): boolean {
    return this.isUnderWay(step) && this.drafts.find(kind, step) === true;
  }

  add(step: string, callNr: number): void {
    if (this.isUnderWay(step))
      void this.drafts.keep(kind, [{ name: step, value: true, about: [['Task', callNr]] }]);
  }

  private forgetDone(): void {
    const steps = this.drafts.all(kind).map(({ name }) => name);
    const done = steps.filter((step) => !this.isUnderWay(step));
    if (done.length) void this.drafts.forget(kind, done);
  }

  private isUnderWay(step: string): boolean {
    return findActivity(this.store.selectSnapshot(selectInstances), step)?.state === InstanceState.ACTIVE;
  }
}
