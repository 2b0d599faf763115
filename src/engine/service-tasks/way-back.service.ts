import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, take } from 'rxjs';
import { findActivities } from '../../state/oxel/current-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement } from '../../state/oxel/definitions/workflow-definitions';
import { type ActivityInstance, findProcess } from '../../state/oxel/instances';
import { CancelProcess, RollbackActivity } from '../../state/oxel/oxel-engine.actions';
import {
  selectCurrentProcessGuid,
  selectInstances,
  selectRootElements,
} from '../../state/oxel/oxel.selectors';
import { findNearestScreen } from '../paths/nearest-screen';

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

  /** To the screen from which such a step is reached soonest. */
  goBackTowards(processGuid: string, isWanted: (step: FlowElement) => boolean): void {
    const rootElements = this.store.selectSnapshot(selectRootElements);
    const processId = this.findProcess(processGuid)?.id ?? '';
    const screens = this.screensOf(processGuid).map(({ id }) => id);
    const nearest = findNearestScreen(rootElements, processId, screens, isWanted);
    // One screen at a time.
    for (const _screen of screens.slice(Math.max(nearest, 0)))
      this.store.dispatch(new RollbackActivity(this.findProcess(processGuid)?.currentActivity ?? ''));
  }

  private hasScreen(processGuid: string): boolean {
    return this.screensOf(processGuid).length > 0;
  }

  private screensOf(processGuid: string): readonly ActivityInstance[] {
    const completed = this.findProcess(processGuid)?.completedActivityGuids ?? [];
    const activities = findActivities(this.store.selectSnapshot(selectInstances), completed);
    return activities.filter(({ $type }) => $type === BpmnElementType.UserTask);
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
