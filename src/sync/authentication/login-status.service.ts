import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { selectApp } from '../../state/app/app.selectors';
import { type OxelEngineStateModel, OxelStateToken } from '../../state/oxel/oxel-engine-state';

@Injectable({ providedIn: 'root' })
export class LoginStatusService {
  private readonly store = inject(Store);

  hasActiveResourceAndLoadedWorkflow(): boolean {
    const resource = this.store.selectSnapshot(selectApp.activeResource);
    return !!resource && hasLoadedWorkflow(this.store.selectSnapshot(OxelStateToken));
  }
}

/** The member `currentProcess` counts, not its value: it stands there once a workflow was loaded. */
function hasLoadedWorkflow(oxel: OxelEngineStateModel | undefined): boolean {
  return !!oxel && 'currentProcess' in oxel && (oxel.workflow.Version || oxel.workflow.No) > 0;
}
