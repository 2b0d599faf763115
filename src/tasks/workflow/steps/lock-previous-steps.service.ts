import { Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { LockContentBefore } from '../../../state/oxel/oxel-engine.actions';

/** What was entered in the steps before can only be looked at from now on. */
@Injectable({ providedIn: 'root' })
export class LockPreviousStepsService extends ServiceTaskBase {
  async run(guid: string): Promise<void> {
    this.store.dispatch(new LockContentBefore(guid));
    this.finishTask(guid);
  }
}
