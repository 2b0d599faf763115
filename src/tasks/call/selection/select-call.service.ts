import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { callsOf } from '../../../work/day/find-call-list-items';
import type { TaskListConfig } from '../../../work/task-list/task-list-config';
import { TaskListService } from '../../../work/task-list/task-list.service';

const openCalls: TaskListConfig = {
  showNextCalls: 0,
  hideCompletedCalls: true,
  showFutureTourCalls: false,
  ignoreRequiredContainerTasks: false,
};

/** Turns to the next call of the tour, and tells the workflow what comes first: that may be a break. */
@Injectable({ providedIn: 'root' })
export class SelectCallService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly taskList = inject(TaskListService);

  async run(guid: string, parentGuid: string): Promise<void> {
    const entries = this.taskList.getTaskList(parentGuid, openCalls);
    const [next] = entries;
    const call = callsOf(entries).at(0);
    if (call) this.entityData.setActiveId('Task', call.data.Nr, parentGuid);
    this.finishTask(guid, next && { ...next });
  }
}
