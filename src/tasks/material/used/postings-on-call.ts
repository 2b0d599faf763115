import type { Signal } from '@angular/core';
import type { Store } from '@ngxs/store';
import type { MaterialPosting } from '../../../core/entities/entity-types';
import { groupBy } from '../../../core/utility/records/lists';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { selectSignalFor } from '../../../engine/hosting/select-signal-for';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { pathToPostings } from '../records/material-row';

/** A booking on the call, with its material and the material's group where the device knows them. */
export type PostingRow = EntityGroup & { readonly MaterialPosting: MaterialPosting };

/** What is booked on the call of a process, as it is now. */
export function selectPostingsOnCall(
  store: Store,
  parentGuid: Signal<string>,
): Signal<readonly PostingRow[]> {
  const rows = selectSignalFor(store, parentGuid, (guid) =>
    selectEntityGroupsInProcessContext(pathToPostings, 'MaterialPosting', guid),
  );
  return rows as Signal<readonly PostingRow[]>;
}

/** The bookings by the numbers of their materials, in the order of the bookings. */
export function byMaterial(rows: readonly PostingRow[]): ReadonlyMap<number, readonly PostingRow[]> {
  return groupBy(rows, ({ MaterialPosting }) => MaterialPosting.MaterialMaster ?? 0);
}
