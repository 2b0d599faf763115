import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, take } from 'rxjs';
import { findActivities } from '../../state/oxel/current-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findProcess } from '../../state/oxel/instances';
import { CancelProcess, RollbackActivity } from '../../state/oxel/oxel-engine.actions';
import { selectCurrentProcessGuid, selectInstances } from '../../state/oxel/oxel.selectors';

/** Leads back from an operation that can't do its work. */
@Injectable({ providedIn: 'root' })
export class WayBackService {
  private readonly store = inject(Store);

  /** False where the workflow begins with the operation. */
  exists(processGuid: string): boolean {
    return this.hasScreen(processGuid) || this.findProcess(processGuid)?.cancelable === true;
  }

  /** To the screen before, or out of a process that has none yet. */
  goBack(guid: string, processGuid: string): void {
    if (this.hasScreen(processGuid)) this.store.dispatch(new RollbackActivity(guid));
    else this.leave(processGuid);
  }

  private hasScreen(processGuid: string): boolean {
    const completed = this.findProcess(processGuid)?.completedActivityGuids ?? [];
    const activities = findActivities(this.store.selectSnapshot(selectInstances), completed);
    return activities.some(({ $type }) => $type === BpmnElementType.UserTask);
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
