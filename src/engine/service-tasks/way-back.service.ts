import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, take } from 'rxjs';
import { findActivities } from '../../state/oxel/current-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import {
  type ActivityInstance,
  findActivity,
  findParentInstance,
  findProcess,
} from '../../state/oxel/instances';
import { CancelProcess, RollbackActivity } from '../../state/oxel/oxel-engine.actions';
import { selectCurrentProcessGuid, selectInstances } from '../../state/oxel/oxel.selectors';

/** Leads back from an operation that can't do its work. */
@Injectable({ providedIn: 'root' })
export class WayBackService {
  private readonly store = inject(Store);

  /** False where the workflow begins with the operation. */
  exists(processGuid: string): boolean {
    const caller = this.findCaller(processGuid);
    const isLeft = this.findProcess(processGuid)?.cancelable === true;
    return this.hasScreen(processGuid) || isLeft || (caller !== null && this.exists(caller.parentGuid));
  }

  /** To the screen before, or out of a process that has none yet: by its cross, else to where it was called. */
  goBack(guid: string, processGuid: string): void {
    const caller = this.findCaller(processGuid);
    if (this.hasScreen(processGuid)) this.store.dispatch(new RollbackActivity(guid));
    else if (this.findProcess(processGuid)?.cancelable || !caller) this.leave(processGuid);
    else this.goBack(caller.guid, caller.parentGuid);
  }

  private hasScreen(processGuid: string): boolean {
    const completed = this.findProcess(processGuid)?.completedActivityGuids ?? [];
    const activities = findActivities(this.store.selectSnapshot(selectInstances), completed);
    return activities.some(({ $type }) => $type === BpmnElementType.UserTask);
  }

  private findCaller(processGuid: string): ActivityInstance | null {
    const instances = this.store.selectSnapshot(selectInstances);
    const parent = findParentInstance(instances, this.findProcess(processGuid));
    const activity = findActivity(instances, parent?.currentActivity);
    return activity?.calledInstance === processGuid ? activity : null;
  }

  private findProcess(guid: string) {
    return findProcess(this.store.selectSnapshot(selectInstances), guid);
  }

  /** As soon as it is shown: meanwhile the technician may have turned to something else. */
  private leave(processGuid: string): void {
    this.store
      .select(selectCurrentProcessGuid())
      .pipe(
        filter((shown) => shown === processGuid),
        take(1),
      )
      .subscribe(() => this.store.dispatch(new CancelProcess()));
  }
}
