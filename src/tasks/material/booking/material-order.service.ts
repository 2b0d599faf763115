import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { recordsUnderWay } from '../../../sync/queue/records-under-way';
import { RequestService } from '../../../sync/queue/request.service';
import { present } from '../../../engine/service-tasks/present';
import { MaterialRequests } from './material-requests';

/** Sends every new order of material, also those of other calls. */
@Injectable({ providedIn: 'root' })
export class MaterialOrderService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);
  private readonly materials = inject(MaterialRequests, { optional: true });

  async run(guid: string): Promise<void> {
    const sent = recordsUnderWay(this.request.getRequests(), 'MobileMaterialOrder', 'MaterialOrder');
    const orders = this.entityData
      .getAllEntityItems('MaterialOrder')
      .filter(({ NR }) => NR < 0 && !sent.has(String(NR)));
    for (const order of orders) present(this.materials, 'material-order').sendMaterialOrderRequest(order);
    this.finishTask(guid);
  }
}
