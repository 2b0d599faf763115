import { inject, Injectable } from '@angular/core';
import type { MaterialPosting } from '../../../core/entities/entity-types';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { recordsUnderWay } from '../../../sync/queue/records-under-way';
import { RequestService } from '../../../sync/queue/request.service';
import { present } from '../../../engine/service-tasks/present';
import { MaterialRequests } from './material-requests';

const pathToPostings = ['Task', 'MaterialPosting', 'MaterialMaster', 'MaterialGroup'];

/** Books the material that was used on the call. */
@Injectable({ providedIn: 'root' })
export class MaterialBookingService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);
  private readonly materials = inject(MaterialRequests, { optional: true });

  async run(guid: string, parentGuid: string): Promise<void> {
    const postings = this.newPostings(parentGuid);
    if (postings.length) {
      await present(this.materials, 'material-booking').sendMaterialBookingRequests(postings);
    }
    this.finishTask(guid);
  }

  /** The server knows those with a number above zero. */
  private newPostings(processGuid: string): MaterialPosting[] {
    const select = selectEntityGroupsInProcessContext(pathToPostings, 'MaterialPosting', processGuid);
    const postings = this.entityData.getEntityFromGroups(
      this.store.selectSnapshot(select),
      'MaterialPosting',
    );
    const sent = recordsUnderWay(this.request.getRequests(), 'MobileMaterialBooking', 'MaterialPosting');
    return postings.filter(({ NR, Quantity = 0 }) => NR < 0 && Quantity > 0 && !sent.has(String(NR)));
  }
}
