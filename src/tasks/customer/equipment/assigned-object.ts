import { computed, inject, type Signal } from '@angular/core';
import { Store } from '@ngxs/store';
import type { InstalledObject } from '../../../core/entities/entity-types';
import { selectEntitiesMap } from '../../../state/entities/entities.selectors';
import { activeRecord } from '../parts/active-record';

/** The object that the call is about, whichever the technician has looked at since. */
export function assignedObject(parentGuid: Signal<string>): Signal<InstalledObject | null> {
  const call = activeRecord(parentGuid, 'Task');
  const objects = inject(Store).selectSignal(selectEntitiesMap('Object'));
  return computed(() => objects()[call()?.ObjectNr ?? ''] ?? null);
}
