import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MaterialService } from '../service/material.service';

/** Sends every new order of material, also those of other calls. */
@Injectable({ providedIn: 'root' })
export class MaterialOrderService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly materials = inject(MaterialService);

  async run(_guid: string, _parentGuid: string, task: CurrentActivity): Promise<void> {
    const orders = Object.values(this.entityData.getEntitiesMap('MaterialOrder'));
    await this.reportAndFinish(task, () => this.materials.sendMaterialOrderRequests(orders));
  }
}
