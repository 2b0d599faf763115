import { Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { SetCurrentTrackingInterval } from '../../../state/app/app.actions';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';

interface TrackingConfigs {
  readonly TrackingIntervalInSeconds?: number | string;
  /** Metres. */
  readonly DistanceFilter?: number | string;
}

/** From now on the server learns where the technician is. */
@Injectable({ providedIn: 'root' })
export class TrackingStartService extends ServiceTaskBase {
  async run(guid: string, _parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const { TrackingIntervalInSeconds = 60, DistanceFilter = 100 }: TrackingConfigs = configs ?? {};
    this.store.dispatch(
      new SetCurrentTrackingInterval(Number(TrackingIntervalInSeconds), Number(DistanceFilter)),
    );
    this.finishTask(guid);
  }
}
