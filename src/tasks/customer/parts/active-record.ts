import { inject, type Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { map, switchMap } from 'rxjs';
import type { EntityRecordOf } from '../../../core/entities/entity-types';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** The record of a type that the process works on, if it is known, for as long as the screen lives. */
export function activeRecord<Name extends string>(
  parentGuid: Signal<string>,
  entityName: Name,
): Signal<EntityRecordOf<Name> | null> {
  const entityData = inject(EntityDataService);
  const records = toObservable(parentGuid).pipe(
    map((guid) => ({ parentGuid: guid })),
    switchMap((context) =>
      entityData.selectActive(context, entityName).pipe(map(() => entityData.getChosen(context, entityName))),
    ),
  );
  return toSignal(records, { initialValue: null });
}
