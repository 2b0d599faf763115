import { inject, type Signal } from '@angular/core';
import { map } from 'rxjs';
import type { EntityRecordOf } from '../../../core/entities/entity-types';
import { latestOf } from '../../../engine/hosting/latest-of';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** The record of a type that the process works on, if it is known, for as long as the screen lives. */
export function activeRecord<Name extends string>(
  parentGuid: Signal<string>,
  entityName: Name,
): Signal<EntityRecordOf<Name> | null | undefined> {
  const entityData = inject(EntityDataService);
  return latestOf(() => {
    const context = { parentGuid: parentGuid() };
    return entityData
      .selectActive(context, entityName)
      .pipe(map(() => entityData.getChosen(context, entityName)));
  });
}
