import { inject, type Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import type { EntityRecordOf } from '../../../core/entities/entity-types';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** The record of a type that the process works on, for as long as the screen lives. */
export function activeRecord<Name extends string>(
  parentGuid: Signal<string>,
  entityName: Name,
): Signal<EntityRecordOf<Name> | null> {
  const entityData = inject(EntityDataService);
  const records = toObservable(parentGuid).pipe(
    switchMap((guid) => entityData.selectActive({ parentGuid: guid }, entityName)),
  );
  return toSignal(records, { initialValue: null });
}
