/*
 * Answers from the current state of the store, without following it, whether someone is logged in
 * with a loaded workflow.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { selectApp } from '../../state/app/app.selectors';
import { selectHasWorkflow } from '../../state/oxel/has-workflow';
import { oxelEngineDefaults, OxelStateToken } from '../../state/oxel/oxel-engine-state';

@Injectable({ providedIn: 'root' })
export class LoginStatusService {
  private readonly store = inject(Store);

  hasActiveResourceAndLoadedWorkflow(): boolean {
    const resource = this.store.selectSnapshot(selectApp.activeResource);
    // The member `currentProcess` counts, not its value: it stands there once a workflow was loaded.
    const isLoaded = 'currentProcess' in (this.store.selectSnapshot(OxelStateToken) ?? oxelEngineDefaults);
    // All three have to hold: a resource id that is not empty, the member itself, even with the
    // value undefined, and a workflow.
    return !!resource && isLoaded && this.store.selectSnapshot(selectHasWorkflow);
  }
}
