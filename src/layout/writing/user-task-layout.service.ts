import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { selectActivityView } from '../../state/oxel/activity.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { isSameValue } from '../model/field-values';
import type { LayoutContext } from '../model/layout-context';
import type { EntityFields, EntityValues } from './entity-values';
import { UpdateCallService } from './update-call.service';

/** The screen whose changes of a call go to the server at once. */
const callDetails = 'call-details';

/** Writes what was filled in on a screen into the records that it stands for. */
@Injectable({ providedIn: 'root' })
export class UserTaskLayoutService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly updateCalls = inject(UpdateCallService);

  /** Fails with an `UpdateCallError` when the server refuses the call; the other records are written either way. */
  async updateEntities(values: EntityValues, context: LayoutContext): Promise<void> {
    const isUpdatedAtOnce = this.implOf(context) === callDetails;
    let callUpdate: Promise<void> | undefined;
    for (const [entity, fields] of Object.entries(values)) {
      const id = this.entityData.getActiveId(context, entity);
      if (id === null) continue;
      const changes = this.changesIn(entity, id, fields);
      // Who has only looked at a call goes on without network.
      if (!Object.keys(changes).length) continue;
      if (entity === 'Task' && isUpdatedAtOnce) callUpdate = this.updateCalls.updateCall(id, changes);
      else this.entityData.updateAndWrite(entity, id, changes);
    }
    await callUpdate;
  }

  /**
   * What stayed as it was isn't sent: it would undo what somebody else has changed meanwhile, and a date that nobody has set
   * would become the 1st of January 1970.
   */
  private changesIn(entity: string, id: EntityId, fields: EntityFields): EntityFields {
    const record: EntityRecord = this.entityData.getById(entity, id) ?? {};
    return Object.fromEntries(
      Object.entries(fields).filter(([field, value]) => !isSameValue(value, record[field])),
    );
  }

  private implOf({ activityGuid = '', parentGuid }: LayoutContext): string | undefined {
    return this.store.selectSnapshot(selectActivityView(activityGuid, parentGuid))?.impl;
  }
}
