import type { Store } from '@ngxs/store';
import type { Task } from '../../core/entities/entity-types';
import { findRelationPath } from '../../core/entities/relations/find-relation-path';
import {
  selectEntityById,
  selectEntityGroups,
  selectEntitySlice,
} from '../../state/entities/entities.selectors';
import { callsOf } from '../queue/machine/request-rules';
import type { RequestQueueItem } from '../queue/request-queue-item';

/** The call by which the technician knows what the request is about. */
export function findCall(store: Store, item: RequestQueueItem): Task | null {
  const [callNr] = callsOf(item);
  return callNr ? store.selectSnapshot(selectEntityById('Task', callNr)) : findCallOfRecord(store, item);
}

/** A package, say, belongs to a call by its purchase. */
function findCallOfRecord(store: Store, { localChanges }: RequestQueueItem): Task | null {
  const [[name, records] = ['', {}]] = Object.entries(localChanges);
  const idField = store.selectSnapshot(selectEntitySlice(name))?.idField ?? '';
  const groups = store.selectSnapshot(selectEntityGroups(findRelationPath('Task', name), name));
  const group = groups.find((each) => String(each[name]?.[idField]) in records);
  return group?.['Task'] ?? null;
}
