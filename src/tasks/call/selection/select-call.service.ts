import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { TaskListConfig } from '../../../work/task-list/task-list-config';
import { TaskListService } from '../../../work/task-list/task-list.service';

const openCalls: TaskListConfig = {
  showNextCalls: 0,
  hideCompletedCalls: true,
  showFutureTourCalls: false,
  ignoreRequiredContainerTasks: false,
};

/** Turns to the next thing to do in the tour. */
@Injectable({ providedIn: 'root' })
export class SelectCallService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly taskList = inject(TaskListService);

  async run(guid: string, parentGuid: string): Promise<void> {
    const [next] = this.taskList.getTaskList(parentGuid, openCalls);
    if (next?.Type === 'task') this.entityData.setActiveId('Task', next.data.Nr);
    this.finishTask(guid, next && { ...next });
  }
}
