import { inject, Injectable } from '@angular/core';
import { type CallListItem } from '../../../engine/domain/call-list-item';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { present } from '../present';

export interface TaskListSettings {
  readonly showNextCalls: number;
  readonly hideCompletedCalls: boolean;
  readonly showFutureTourCalls: boolean;
  readonly ignoreRequiredContainerTasks: boolean;
}

/** Lists what the tour of a process holds, in its order. The tour's screens provide it. */
export abstract class TourTaskList {
  abstract getTaskList(processGuid: string, settings: TaskListSettings): readonly CallListItem[];
}

const openCalls: TaskListSettings = {
  showNextCalls: 0,
  hideCompletedCalls: true,
  showFutureTourCalls: false,
  ignoreRequiredContainerTasks: false,
};

/** Turns to the next thing to do in the tour. */
@Injectable({ providedIn: 'root' })
export class SelectCallService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly tour = inject(TourTaskList, { optional: true });

  async run(guid: string, parentGuid: string): Promise<void> {
    const [next] = present(this.tour, 'select-call').getTaskList(parentGuid, openCalls);
    if (next?.Type === 'task') this.entityData.setActiveId('Task', next.data.Nr);
    this.finishTask(guid, next && { ...next });
  }
}
