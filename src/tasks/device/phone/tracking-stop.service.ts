import { Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { SetCurrentTrackingInterval } from '../../../state/app/app.actions';

@Injectable({ providedIn: 'root' })
export class TrackingStopService extends ServiceTaskBase {
  async run(guid: string): Promise<void> {
    this.store.dispatch(new SetCurrentTrackingInterval(0, 0));
    this.finishTask(guid);
  }
}
