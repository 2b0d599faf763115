import { Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { SetCurrentTrackingInterval } from '../../../state/app/app.actions';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';

interface TrackingConfigs {
  readonly TrackingIntervalInSeconds?: number | string | null;
  /** Metres. */
  readonly DistanceFilter?: number | string | null;
}

/** From now on the server learns where the technician is. */
@Injectable({ providedIn: 'root' })
export class TrackingStartService extends ServiceTaskBase {
  async run(guid: string, _parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const { TrackingIntervalInSeconds, DistanceFilter }: TrackingConfigs = configs ?? {};
    this.store.dispatch(
      new SetCurrentTrackingInterval(
        numberOrUsual(TrackingIntervalInSeconds, 60),
        numberOrUsual(DistanceFilter, 100),
      ),
    );
    this.finishTask(guid);
  }
}

/** An interval that was left empty would be none at all, and tracking off. */
function numberOrUsual(value: number | string | null | undefined, usual: number): number {
  return String(value ?? '').trim() ? Number(value) : usual;
}
