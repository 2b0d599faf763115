import { inject, Injectable } from '@angular/core';
import type { EntityId } from '../../core/entities/entity-slice';
import type { EntityRecordOf } from '../../core/entities/entity-types';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { BaseRequest } from '../../sync/messages/message-classes';
import { RequestService } from '../../sync/queue/request.service';

/** Changes a record at once, and lets a request of its own carry the change to the server. */
@Injectable({ providedIn: 'root' })
export class ChangeReportService {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);

  /** Done when the request is stored on the device. */
  async report<Name extends string>(
    request: BaseRequest,
    entityName: Name,
    id: EntityId,
    changes: Partial<EntityRecordOf<Name>>,
  ): Promise<void> {
    const localChanges = this.entityData.update(entityName, id, changes);
    await this.request.addRequest(request, localChanges);
  }
}
