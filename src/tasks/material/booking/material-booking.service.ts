import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { pathToPostings } from '../records/material-row';
import { MaterialService } from '../service/material.service';

/** Books the material that was used on the call. */
@Injectable({ providedIn: 'root' })
export class MaterialBookingService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly materials = inject(MaterialService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const select = selectEntityGroupsInProcessContext(pathToPostings, 'MaterialPosting', parentGuid);
    const groups = this.store.selectSnapshot(select);
    const used = this.entityData
      .getEntityFromGroups(groups, 'MaterialPosting')
      .filter(({ Quantity = 0 }) => Quantity > 0);
    await this.reportAndFinish(task, () => this.materials.sendMaterialBookingRequests(used));
  }
}
